import { afterAll, vi } from 'vitest'
import { startTestBackend } from './startTestBackend'

/** A backend for a test file about two players. It ends by itself after the last test. */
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
