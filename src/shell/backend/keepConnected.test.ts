import { createServer, connect as openTcp, type Socket } from 'node:net'
import { createClient } from '@supabase/supabase-js'
import { expect, onTestFinished, test, vi } from 'vitest'
import { startWithTwoPlayers } from '../../../server/backend/startWithTwoPlayers'
import { CLIENT_HEARTBEAT_MS, keepConnected } from './keepConnected'
import { subscribeToChannel } from './liveChannel'

const { backend } = await startWithTwoPlayers()

/** Forwards connections to the backend. A stalled connection stays open, but its data no longer arrives. */
async function startProxy() {
  const sockets = new Set<Socket>()
  const server = createServer((page) => {
    const upstream = openTcp(Number(new URL(backend.origin).port), '127.0.0.1')
    for (const socket of [page, upstream]) sockets.add(socket.on('error', () => {}))
    page.pipe(upstream).pipe(page)
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  const address = server.address()
  onTestFinished(() => {
    for (const socket of sockets) socket.destroy()
    server.close()
  })
  return {
    url: `http://127.0.0.1:${typeof address === 'object' ? address?.port : ''}/backend`,
    stall() {
      for (const socket of sockets) socket.unpipe().pause()
    },
  }
}

test('a connection that stalls is replaced, and the new one stays open', async () => {
  const proxy = await startProxy()
  const client = createClient(proxy.url, 'local', { realtime: { heartbeatIntervalMs: CLIENT_HEARTBEAT_MS } })
  const [onJoined, onLost] = [vi.fn(), vi.fn()]
  client.channel('another-channel')
  keepConnected(client.realtime, { checkMs: 100, heartbeatMs: 200, timeoutMs: 2000, returnTimeoutMs: 2000 })
  const stop = subscribeToChannel(() => client, { name: 'tournament-cups', listen() {}, onJoined, onLost })
  await vi.waitFor(() => expect(onJoined).toHaveBeenCalledOnce())
  await new Promise((resolve) => setTimeout(resolve, 500))
  expect(onLost, 'the backend responds to the heartbeats').not.toHaveBeenCalled()
  proxy.stall()
  await vi.waitFor(() => expect(onJoined).toHaveBeenCalledTimes(2), 15_000)
  await new Promise((resolve) => setTimeout(resolve, 500))
  expect(onLost).toHaveBeenCalledOnce()
  stop()
  await client.removeAllChannels()
})

test.each([
  ['the device is in another network', () => window.dispatchEvent(new Event('online'))],
  ['the player returns to the page', () => document.dispatchEvent(new Event('visibilitychange'))],
])('a dead connection is replaced at once when %s', async (_, dispatch) => {
  const proxy = await startProxy()
  const client = createClient(proxy.url, 'local', { realtime: { heartbeatIntervalMs: CLIENT_HEARTBEAT_MS } })
  vi.stubGlobal('document', Object.assign(new EventTarget(), { hidden: false }))
  vi.stubGlobal('window', new EventTarget())
  onTestFinished(() => void vi.unstubAllGlobals())
  const onJoined = vi.fn()
  client.channel('another-channel')
  keepConnected(client.realtime, { checkMs: 100, heartbeatMs: 60_000, timeoutMs: 60_000, returnTimeoutMs: 1000 })
  const stop = subscribeToChannel(() => client, { name: 'tournament-cups', listen() {}, onJoined })
  await vi.waitFor(() => expect(onJoined).toHaveBeenCalledOnce())
  proxy.stall()
  dispatch()
  await vi.waitFor(() => expect(onJoined).toHaveBeenCalledTimes(2), 10_000)
  stop()
  await client.removeAllChannels()
})

test('while the page is hidden, a worker keeps the connection open, because the timers of the page are late', () => {
  const workers: { onmessage?: () => void; terminate: () => void }[] = []
  const page = Object.assign(new EventTarget(), { hidden: false })
  vi.stubGlobal('document', page)
  vi.stubGlobal('window', new EventTarget())
  vi.stubGlobal(
    'Worker',
    class {
      terminate = vi.fn()
      constructor() {
        workers.push(this)
      }
    },
  )
  onTestFinished(() => void vi.unstubAllGlobals())
  const realtime = { getChannels: vi.fn(() => ['friends']), isConnected: () => true, sendHeartbeat: vi.fn() }
  keepConnected(realtime as never, { checkMs: 600_000, heartbeatMs: 0, timeoutMs: 1000, returnTimeoutMs: 1000 })
  expect(workers).toHaveLength(0)

  page.hidden = true
  page.dispatchEvent(new Event('visibilitychange'))
  page.dispatchEvent(new Event('visibilitychange'))
  expect(workers).toHaveLength(1)
  realtime.sendHeartbeat.mockClear()
  workers[0]?.onmessage?.()
  expect(realtime.sendHeartbeat).toHaveBeenCalledOnce()

  realtime.getChannels.mockReturnValue([])
  workers[0]?.onmessage?.()
  expect(workers[0]?.terminate).toHaveBeenCalledOnce()
})
