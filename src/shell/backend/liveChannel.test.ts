import { expect, test, vi } from 'vitest'
import { startWithTwoPlayers } from '../../../server/backend/startWithTwoPlayers'
import { subscribeToChannel } from './liveChannel'

const { backend, ann } = await startWithTwoPlayers()

test('a channel that was closed because its token had expired is opened again with a new token', async () => {
  const [onJoined, onLost] = [vi.fn(), vi.fn()]
  const subscription = { name: `v304-inv-${ann.id}`, config: { private: true }, listen() {}, onJoined, onLost }
  const stop = subscribeToChannel(() => ann.client, subscription)
  await vi.waitFor(() => expect(onJoined).toHaveBeenCalledOnce())
  await ann.client.realtime.setAuth(await backend.shortToken(ann, 1))
  await vi.waitFor(() => expect(onLost).toHaveBeenCalledOnce(), 10_000)
  await vi.waitFor(() => expect(onJoined).toHaveBeenCalledTimes(2), 10_000)
  expect(ann.client.getChannels()).toHaveLength(1)
  stop()
  await vi.waitFor(() => expect(ann.client.getChannels()).toEqual([]))
  expect(onLost).toHaveBeenCalledOnce()
})

test('after a failed download of the client the channel is opened as soon as it has loaded', async () => {
  vi.useFakeTimers()
  const onJoined = vi.fn()
  const getClient = vi.fn(() => ann.client)
  getClient.mockReturnValueOnce(Promise.reject(new Error('no connection')) as never)
  const stop = subscribeToChannel(getClient, { name: 'tournament-cups', listen() {}, onJoined })
  await vi.advanceTimersByTimeAsync(60_000)
  vi.useRealTimers()
  await vi.waitFor(() => expect(onJoined).toHaveBeenCalledOnce())
  stop()
})

test('a channel that could not be opened because of an error is opened later', async () => {
  const onJoined = vi.fn()
  vi.spyOn(ann.client, 'channel').mockImplementationOnce(() => {
    throw new Error('The connection was blocked.')
  })
  const stop = subscribeToChannel(() => ann.client, { name: 'tournament-cups', listen() {}, onJoined })
  await vi.waitFor(() => expect(onJoined).toHaveBeenCalledOnce(), 10_000)
  stop()
})
