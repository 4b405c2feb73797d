import { once } from 'node:events'
import { expect, it } from 'vitest'
import { WebSocket, WebSocketServer } from 'ws'
import { textFrame } from '../textFrame'

it('frames of every header format are decoded correctly', async () => {
  const texts = [0, 123, 124, 65_533, 65_534, 200_000].map((length) => `é${'a'.repeat(length)}`)
  const server = new WebSocketServer({ port: 0 })
  server.on('connection', (_socket, { socket }) => {
    for (const text of texts) socket.write(textFrame(text))
  })
  await once(server, 'listening')
  const serverAddress = server.address()
  const page = new WebSocket(`ws://127.0.0.1:${typeof serverAddress === 'object' && serverAddress?.port}`)
  const receivedTexts: string[] = []
  await new Promise<void>((resolve, reject) => {
    page.on('error', reject)
    page.on('message', (data) => {
      receivedTexts.push(data.toString())
      if (receivedTexts.length === texts.length) resolve()
    })
  })
  expect(receivedTexts).toEqual(texts)
  page.terminate()
  server.close()
})
