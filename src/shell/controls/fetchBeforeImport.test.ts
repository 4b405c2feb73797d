// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { fetchBeforeImport } from './fetchBeforeImport'

afterEach(() => vi.unstubAllGlobals())

test('a lazy part is imported only after all its files have loaded, and a failed download is retried', async () => {
  document.head.innerHTML =
    '<link rel="modulepreload" href="/assets/start.js"><script type="module/waits" src="/assets/first.js"></script>'
  // This version does not retry a failed import.
  vi.stubGlobal('navigator', { userAgentData: { brands: [{ brand: 'Chromium', version: '153' }] } })
  const requested: string[] = []
  let isLost = true
  vi.stubGlobal('fetch', async (url: string) => {
    requested.push(url)
    return new Response('', { status: isLost && url.endsWith('cards.js') ? 503 : 200 })
  })
  const load = vi.fn(async () => 'the picker')
  const loadPart = fetchBeforeImport((load) => load())
  const files = ['assets/picker.js', 'assets/cards.js', 'assets/start.js', 'assets/first.js', 'assets/picker.css']
  await expect(loadPart(load, files)).rejects.toThrow('cards.js: 503')
  expect(load).not.toHaveBeenCalled()
  isLost = false
  expect(await loadPart(load, files)).toBe('the picker')
  expect(requested).toEqual(['/assets/picker.js', '/assets/cards.js', '/assets/cards.js'])
})
