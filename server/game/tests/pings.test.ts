import { once } from 'node:events'
import { afterEach, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import { openTable, withServer } from './openTable'

afterEach(() => vi.useRealTimers())

it('sends a ping every five seconds during a match', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await withServer({}, async ({ port }) => {
    const [player] = await openTable(port, 1)
    await player.ask('START_MATCH_WITH_BOTS', player.seatFields)
    for (let round = 0; round < 4; round++) {
      const pinged = once(player.socket, 'ping')
      vi.advanceTimersByTime(5000)
      await pinged
      await player.ask('GET_PUBLIC_STATE', player.seatFields)
    }
    player.socket.pause()
    vi.advanceTimersByTime(20_000)
    player.socket.resume()
    await expect.poll(() => player.closeCode).toBe(1001)
  })
})

it('closes a connection that does not answer pings, and keeps one that does', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await withServer({}, async ({ port }) => {
    const connect = async (autoPong: boolean) => {
      const page = new WebSocket(`ws://127.0.0.1:${port}/ws`, { autoPong })
      await once(page, 'open')
      return page
    }
    const [alive, mute] = [await connect(true), await connect(false)]
    const connectionClosed = once(mute, 'close')
    for (let round = 0; round < 3; round++) {
      const pinged = once(alive, 'ping')
      vi.advanceTimersByTime(15_000)
      await pinged
      // The server handles frames in order, so its reply shows that it has received the pong.
      alive.send('{"type":"PING","requestId":"r"}')
      await once(alive, 'message')
    }
    expect((await connectionClosed)[0]).toBe(1001)
    expect(alive.readyState).toBe(WebSocket.OPEN)
  })
})
