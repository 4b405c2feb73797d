import { afterAll, vi } from 'vitest'
import { startTestBackend } from './startTestBackend'

/** Starts a backend for tests with two players, and stops it after the last test of the file. */
export async function startWithTwoPlayers() {
  vi.spyOn(console, 'log').mockReturnValue()
  const backend = await startTestBackend()
  const ann = await backend.newPlayer('ann')
  const bob = await backend.newPlayer('bob')
  afterAll(async () => {
    for (const { client } of [ann, bob]) await client.removeAllChannels()
    await backend.close()
  })
  return { backend, ann, bob }
}
