// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'

/** Loads the modules anew, because they read the configuration only once. */
async function loadModules() {
  vi.resetModules()
  // Both imports follow a single reset, so they share one instance of the configuration module,
  // and the URL module sees the same loaded flag.
  return { ...(await import('./runtimeSocketConfig')), ...(await import('./gameSocketUrl')) }
}

test('the login page of a public network does not count as a response', async () => {
  const headers = new Headers({ 'content-type': 'text/html; charset=utf-8' })
  // Throws a `SyntaxError`, as a real response with HTML does. The loader ignores it, so only the
  // content type keeps the status 200 from counting as loaded.
  const json = async () => JSON.parse('<html>')
  vi.stubGlobal('fetch', async () => ({ ok: true, status: 200, headers, json }))
  const { fetchRuntimeSocketConfig, isSocketConfigLoaded } = await loadModules()
  await fetchRuntimeSocketConfig()
  expect(isSocketConfigLoaded()).toBe(false)
})

test('no connection is opened before the file that names the game server has been read completely', async () => {
  let resolveConfig = (_config: unknown) => {}
  // Reading the body stays pending until the test calls `resolveConfig`.
  const json = () => new Promise((resolve) => (resolveConfig = resolve))
  vi.stubGlobal('fetch', async () => ({ ok: true, status: 200, headers: new Headers(), json }))
  const { defaultGameSocketUrl, fetchRuntimeSocketConfig, isSocketConfigLoaded } = await loadModules()
  const result = fetchRuntimeSocketConfig()
  await vi.waitFor(() => expect(resolveConfig.length).toBe(1))
  await Promise.resolve()
  expect(isSocketConfigLoaded()).toBe(false)
  resolveConfig({ wsUrl: 'wss://games.example/ws' })
  await result
  // The flag is set after `window.__WS_CONFIG__`, so the URL derived next already uses the
  // configuration.
  expect(isSocketConfigLoaded()).toBe(true)
  expect(defaultGameSocketUrl()).toBe('wss://games.example/ws')
})
