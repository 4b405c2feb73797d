// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { defaultGameSocketUrl } from './gameSocketUrl'
import { fetchRuntimeSocketConfig, isSocketConfigLoaded } from './runtimeSocketConfig'

test('the login page of a public network does not count as a response', async () => {
  const headers = new Headers({ 'content-type': 'text/html; charset=utf-8' })
  const json = async () => JSON.parse('<html>')
  vi.stubGlobal('fetch', async () => ({ ok: true, status: 200, headers, json }))
  await fetchRuntimeSocketConfig()
  expect(isSocketConfigLoaded()).toBe(false)
})

test('no connection is opened before the file that names the game server has been read completely', async () => {
  let resolveConfig = (_config: unknown) => {}
  const json = () => new Promise((resolve) => (resolveConfig = resolve))
  vi.stubGlobal('fetch', async () => ({ ok: true, status: 200, headers: new Headers(), json }))
  const result = fetchRuntimeSocketConfig()
  await vi.waitFor(() => expect(resolveConfig.length).toBe(1))
  await Promise.resolve()
  expect(isSocketConfigLoaded()).toBe(false)
  resolveConfig({ wsUrl: 'wss://games.example/ws' })
  await result
  expect(isSocketConfigLoaded()).toBe(true)
  expect(defaultGameSocketUrl()).toBe('wss://games.example/ws')
})
