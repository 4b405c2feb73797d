// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'

afterEach(() => {
  vi.unstubAllGlobals()
  vi.unstubAllEnvs()
  window.history.replaceState(null, '', '/')
})

test.each([
  ['a page of 304', '/signin', 'kestani.example', 'https://cards.example/signin'],
  ['a page of 29', '/kestani29/signin', 'kestani.example', 'https://kestani.example/kestani29/signin'],
  ['a page of 29 without a site of its own', '/kestani29/signin', '', 'https://cards.example/signin'],
])(
  'an e-mail asked for in the phone app, on %s, leads a browser to a page that is there',
  async (_, page, kestani, url) => {
    vi.stubEnv('VITE_MAIN_HOST', 'cards.example')
    vi.stubEnv('VITE_KESTANI_HOST', kestani)
    vi.stubGlobal('Capacitor', { isNativePlatform: () => true })
    vi.resetModules()
    window.history.replaceState(null, '', page)
    const { returnUrl } = await import('./returnUrl')
    expect(returnUrl(page, '/signin')).toBe(url)
  },
)
