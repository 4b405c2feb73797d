// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { defaultGameSocketUrl } from './gameSocketUrl'
import { fetchRuntimeSocketConfig, isSocketConfigSettled } from './runtimeSocketConfig'

test('nobody connects anywhere before the file that names the game server has been read to its end', async () => {
  let read = (_config: unknown) => {}
  const json = () => new Promise((resolve) => (read = resolve))
  vi.stubGlobal('fetch', async () => ({ ok: true, status: 200, json }))
  const answer = fetchRuntimeSocketConfig()
  await vi.waitFor(() => expect(read.length).toBe(1))
  await Promise.resolve()
  expect(isSocketConfigSettled()).toBe(false)
  read({ wsUrl: 'wss://games.example/ws' })
  await answer
  expect(isSocketConfigSettled()).toBe(true)
  expect(defaultGameSocketUrl()).toBe('wss://games.example/ws')
})
