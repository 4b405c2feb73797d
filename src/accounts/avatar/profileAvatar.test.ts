/*
 * Checks how a player's photo is loaded, retried, reloaded and reset, and how the channel for its
 * changes opens and closes. Loading tests pass in a client from `backend`, whose fake `fetch`
 * supplies the response, and then read the outcome from the shared store. The mocked backend
 * module hands `shared` to code that asks it for a client. The store outlives a test, so it is
 * reset before each one.
 */
import { createClient } from '@supabase/supabase-js'
import { beforeEach, expect, test, vi } from 'vitest'
import { loadProfileAvatar, reloadProfileAvatar, retryAvatar } from './loadProfileAvatar'
import { subscribeProfileAvatarChannel } from './profileAvatarChannel'
import { profileAvatarStore, resetProfileAvatar } from './profileAvatarStore'

/**
 * Vitest moves `vi.mock` above the imports, so the objects that its factory returns have to be
 * created in `vi.hoisted`.
 */
const { log, shared } = vi.hoisted(() => {
  const log: string[] = []
  const shared = {
    channel: (name: string) => ({
      on() {
        return this
      },
      subscribe: () => log.push(`open ${name}`),
      async unsubscribe() {
        // Logs the closing one step late, so a new channel that did not wait for the old one would
        // appear in the log before "close".
        await Promise.resolve()
        log.push(`close ${name}`)
      },
    }),
    realtime: { getChannels: () => [] },
  }
  return { log, shared }
})
vi.mock('../../shell/backend/backend', () => ({ getBackendClient: () => shared }))

beforeEach(resetProfileAvatar)

/** A fake backend that returns the given response for each profile request and counts the requests. */
function backend(result: () => Promise<Response> | Response) {
  // The async wrapper accepts a response as well as a promise, and a rejected promise becomes a
  // failed request.
  const fetch = vi.fn(async () => result())
  return {
    fetch,
    client: createClient('https://x.test', 'key', { global: { fetch } }),
  }
}
/**
 * Builds a new response for each request, because the body of a `Response` can be read only once.
 */
const row = (avatar_url: unknown) => () => Response.json({ avatar_url })

test.each([
  ['a stored photo', row('own.jpg'), 'own.jpg'],
  ['an empty URL', row(''), 'provider.jpg'],
  ['no profile', () => Response.json(null), 'provider.jpg'],
])('%s', async (_, result, avatarUrl) => {
  await loadProfileAvatar('ana', { fallbackUrl: 'provider.jpg', client: backend(result).client })
  expect(profileAvatarStore.read()).toEqual({ authUserId: 'ana', status: 'ready', avatarUrl })
})

test.each([
  ['a rejected request', () => Response.json({ message: 'no' }, { status: 403 })],
  ['no connection', () => Promise.reject(new TypeError('Failed to fetch'))],
])('after %s the provider’s photo is used until a single retry succeeds', async (_, result) => {
  await loadProfileAvatar('ana', { fallbackUrl: 'provider.jpg', client: backend(result).client })
  expect(profileAvatarStore.read()).toMatchObject({ status: 'ready', avatarUrl: 'provider.jpg' })
  const { client, fetch } = backend(row('own.jpg'))
  // `retryAvatar` takes no client, so the working one is supplied through `shared`. `bind` keeps
  // `this` intact when `rpc` is called on another object.
  Object.assign(shared, { rpc: client.rpc.bind(client) })
  // Two simultaneous retries and a later one must cause one request in total. The failed request
  // went to a different `fetch` and is not counted.
  await Promise.all([retryAvatar(), retryAvatar()])
  await retryAvatar()
  expect(profileAvatarStore.read()).toEqual({ authUserId: 'ana', status: 'ready', avatarUrl: 'own.jpg' })
  expect(fetch).toHaveBeenCalledTimes(1)
})

test('the profile is loaded once; later calls only add a missing fallback photo', async () => {
  const { client, fetch } = backend(row(null))
  await loadProfileAvatar('ana', { client })
  await loadProfileAvatar('ana', { client, fallbackUrl: 'provider.jpg' })
  await loadProfileAvatar('ana', { client, fallbackUrl: 'other.jpg' })
  expect(fetch).toHaveBeenCalledTimes(1)
  expect(profileAvatarStore.read().avatarUrl).toBe('provider.jpg')
})

test('a page and an avatar that load at the same time both use the provider’s photo', async () => {
  const { client } = backend(row(null))
  await Promise.all([
    loadProfileAvatar('ana', { client, fallbackUrl: 'provider.jpg' }),
    loadProfileAvatar('ana', { client }),
  ])
  expect(profileAvatarStore.read().avatarUrl).toBe('provider.jpg')
})

test('a response is ignored after the player has signed out', async () => {
  const { client, fetch } = backend(async () => {
    // `signedOut` is declared further down, which works because this callback first runs when the
    // request is made.
    await signedOut
    return row('own.jpg')()
  })
  let signOut = () => {}
  const signedOut = new Promise<void>((resolve) => {
    signOut = resolve
  })
  const loading = loadProfileAvatar('ana', { client })
  // The reset must happen while the request is under way; otherwise the test would not cover a
  // late response.
  await vi.waitFor(() => expect(fetch).toHaveBeenCalled())
  resetProfileAvatar()
  signOut()
  await loading
  expect(profileAvatarStore.read()).toEqual({ authUserId: null, status: 'idle', avatarUrl: null })
})

test.each([
  ['a photo under review, which its owner sees', row('new.jpg'), 'new.jpg'],
  ['a rejected photo', row(null), null],
  ['an error', () => Response.json({ message: 'no' }, { status: 503 }), 'old.jpg'],
])('a changed profile is loaded again: %s', async (_, result, shown) => {
  await loadProfileAvatar('ana', { client: backend(row('old.jpg')).client })
  await reloadProfileAvatar('ana', backend(result).client)
  expect(profileAvatarStore.read().avatarUrl).toBe(shown)
})

test('the channel is kept for the same player and closed before another one opens', async () => {
  const name = 'profile-avatars:ana-1234'
  const isLogged = (count: number) => vi.waitFor(() => expect(log).toHaveLength(count))
  for (const player of ['ana-12345678', 'ana-12345678']) subscribeProfileAvatarChannel(player)
  await isLogged(1)
  // Both calls run without a pause, so the channel for "bea" is replaced before the one for "ana"
  // has finished closing. It must never open.
  for (const player of ['bea-12345678', 'ana-12345678']) subscribeProfileAvatarChannel(player)
  await vi.waitFor(() => expect(log.filter((subtitle) => subtitle.endsWith(name))).toHaveLength(3))
  subscribeProfileAvatarChannel(null)
  await vi.waitFor(() => expect(log.filter((subtitle) => subtitle.endsWith(name))).toHaveLength(4))
  expect(log.filter((subtitle) => subtitle.endsWith(name))).toEqual(
    ['open', 'close', 'open', 'close'].map((word) => `${word} ${name}`),
  )
  expect(log).not.toContain('open profile-avatars:bea-1234')
})
