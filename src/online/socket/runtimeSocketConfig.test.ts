// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { defaultGameSocketUrl } from './gameSocketUrl'
import { fetchRuntimeSocketConfig, isSocketConfigSettled } from './runtimeSocketConfig'

test('the login page of a public network does not count as a response', async () => {
  const headers = new Headers({ 'content-type': 'text/html; charset=utf-8' })
  const json = async () => JSON.parse('<html>')
  vi.stubGlobal('fetch', async () => ({ ok: true, status: 200, headers, json }))
  await fetchRuntimeSocketConfig()
  expect(isSocketConfigSettled()).toBe(false)
})

test('no connection is opened before the file that names the game server has been read completely', async () => {
  let read = (_config: unknown) => {}
  const json = () => new Promise((resolve) => (read = resolve))
  vi.stubGlobal('fetch', async () => ({ ok: true, status: 200, headers: new Headers(), json }))
  const answer = fetchRuntimeSocketConfig()
  await vi.waitFor(() => expect(read.length).toBe(1))
  await Promise.resolve()
  expect(isSocketConfigSettled()).toBe(false)
  read({ wsUrl: 'wss://games.example/ws' })
  await answer
  expect(isSocketConfigSettled()).toBe(true)
  expect(defaultGameSocketUrl()).toBe('wss://games.example/ws')
})
