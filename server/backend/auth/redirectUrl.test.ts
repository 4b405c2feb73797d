/*
 * Checks which redirect_to URLs parseRedirectUrl accepts when the request itself came to a third
 * host, and that refused ones lead to the lobby.
 */
import { afterEach, expect, test, vi } from 'vitest'
import type { Request } from '../http/httpTypes'
import { parseRedirectUrl } from './redirectUrl'

afterEach(() => vi.unstubAllEnvs())

// In the address with "@", cards.example is only the user name, and the host is elsewhere.example.
// The last case has an allowed host and path but no web protocol.
test.each([
  ['https://cards.example/signin', true],
  ['https://kestani.example/kestani29/signin', true],
  ['https://cards.example/auth/native-callback', true],
  ['https://cards.example/clubs?tab=mine', true],
  ['https://cards.example/backend/storage/v1/photo', false],
  ['https://cards.example/privacy.html', false],
  ['https://elsewhere.example/signin', false],
  ['https://cards.example@elsewhere.example/signin', false],
  ['com.example.app://cards.example/signin', false],
])('a sign-in begun on any of our sites returns to %s: %s', (wanted, isOurs) => {
  vi.stubEnv('VITE_MAIN_HOST', 'cards.example')
  // The capital letter and the trailing space check that the setting is normalised before it is
  // compared with the host of a URL, which is lower-case.
  vi.stubEnv('VITE_KESTANI_HOST', 'Kestani.example ')
  const request = { query: new URLSearchParams({ redirect_to: wanted }), origin: 'https://192.0.2.7' } as Request
  expect(parseRedirectUrl(request).href).toBe(isOurs ? wanted : 'https://192.0.2.7/lobby')
})
