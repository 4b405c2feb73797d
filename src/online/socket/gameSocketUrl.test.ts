// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest'
import { isTunnelSocketUrl, resolveGameSocketUrl } from './gameSocketUrl'

/**
 * The build has no game server of its own here. Tests that need one add `buildUrl`.
 */
const places = {
  mainHosts: ['game.example', 'www.game.example'],
  productionUrl: 'wss://game.example/ws',
  tunnelSuffixes: ['.tunnel.example'],
  buildUrl: undefined,
}

// `__WS_CONFIG__` is assigned directly to `window`, so Vitest does not restore it and it has to be
// cleared by hand.
afterEach(() => {
  window.__WS_CONFIG__ = undefined
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

// The main host ignores the configured URL. Without one, localhost uses port 5174, and another
// host uses its own name without the page's port 8443. A configured tunnel URL counts only if the
// page itself is served through a tunnel.
it.each([
  ['https://www.game.example/lobby', 'wss://else.example/ws', 'wss://game.example/ws'],
  ['http://localhost:3000/', undefined, 'ws://localhost:5174/ws'],
  ['http://localhost:3000/', 'ws://localhost:5050/ws', 'ws://localhost:5050/ws'],
  ['https://cards.example:8443/', undefined, 'wss://cards.example/ws'],
  ['https://cards.example/', 'wss://old.tunnel.example/ws', 'wss://cards.example/ws'],
  ['https://my.tunnel.example/', 'wss://old.tunnel.example/ws', 'wss://old.tunnel.example/ws'],
])('a page at %s with the configured URL %s connects to %s', (page, wsUrl, socketUrl) => {
  vi.stubGlobal('location', new URL(page))
  window.__WS_CONFIG__ = wsUrl ? { wsUrl } : undefined
  expect(resolveGameSocketUrl(places)).toBe(socketUrl)
})

it('the main host and the phone app use the game server of the build and ignore the runtime configuration', () => {
  window.__WS_CONFIG__ = { wsUrl: 'wss://else.example/ws' }
  const buildUrl = 'wss://play.example/ws'
  vi.stubGlobal('location', new URL('https://game.example/'))
  expect(resolveGameSocketUrl({ ...places, buildUrl })).toBe(buildUrl)
  // The page of the phone app is also on localhost. `isNativePlatform` distinguishes it from a
  // development page.
  vi.stubGlobal('location', new URL('https://localhost/'))
  vi.stubGlobal('Capacitor', { isNativePlatform: () => true })
  expect(resolveGameSocketUrl({ ...places, buildUrl, productionUrl: undefined })).toBe(buildUrl)
  // Without a server of the build, the app falls back to the production URL.
  expect(resolveGameSocketUrl(places)).toBe('wss://game.example/ws')
})

it('does not take an invalid URL for a tunnel', () => {
  // Text that cannot be parsed has to give false instead of an exception.
  expect(isTunnelSocketUrl('nonsense', places)).toBe(false)
})

it('finds its server on iPhones without `URL.canParse`', () => {
  vi.stubGlobal('location', new URL('https://cards.example/'))
  // Throws the error that a browser without this method would raise, so the URL has to be checked
  // in another way.
  vi.spyOn(URL, 'canParse').mockImplementation(() => {
    throw new TypeError('URL.canParse is not a function')
  })
  expect(resolveGameSocketUrl({ ...places, buildUrl: 'wss://play.cards.example/ws' })).toBe(
    'wss://play.cards.example/ws',
  )
})
