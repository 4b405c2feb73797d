// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'

/**
 * Hoisted because `vi.mock` moves above the imports. The object outlives module resets, so
 * `beforeEach` clears its recorded calls.
 */
const client = vi.hoisted(() => ({ init: vi.fn(), capture: vi.fn() }))
vi.mock('posthog-js', () => ({ default: client }))

const answer = (analytics: boolean) => ({
  version: 1 as const,
  acceptedAt: '',
  analytics,
  marketing: false,
  necessary: true as const,
})

async function open() {
  // `productAnalytics` keeps its start attempt and client in module variables, so each test needs
  // fresh modules. Loading all three after the reset makes them share one new consent store.
  vi.resetModules()
  const [{ consentStore }, { initProductAnalytics }, events] = await Promise.all([
    import('../consent/consent'),
    import('./productAnalytics'),
    import('./marketingEvents'),
  ])
  return { consentStore, initProductAnalytics, ...events }
}

beforeEach(() => {
  localStorage.clear()
  vi.clearAllMocks()
})

test('nothing is loaded or sent without the player’s consent', async () => {
  const { consentStore, initProductAnalytics, emitMatchComplete } = await open()
  // A call refused for lack of consent or of a key does not count as the single start attempt, so
  // the later call with both still succeeds.
  expect(await initProductAnalytics('key')).toBe(false)
  consentStore.save(answer(true))
  expect(await initProductAnalytics()).toBe(false)
  expect(client.init).not.toHaveBeenCalled()
  expect(await initProductAnalytics('key')).toBe(true)
  expect(await initProductAnalytics('key')).toBe(true)
  expect(client.init).toHaveBeenCalledOnce()
  emitMatchComplete({ hand_count: 5 })
  expect(client.capture).toHaveBeenCalledExactlyOnceWith('match_complete', { hand_count: 5 })
  consentStore.save(answer(false))
  // Consent is checked again at each event. After it is withdrawn, the client stays loaded but the
  // capture count stays at one.
  emitMatchComplete({ hand_count: 6 })
  expect(client.capture).toHaveBeenCalledOnce()
})

test('events contain no e-mail, phone or name, and URLs contain no query', async () => {
  const { consentStore, initProductAnalytics } = await open()
  consentStore.save(answer(true))
  await initProductAnalytics('key', 'https://figures.test')
  const [, options] = client.init.mock.calls[0] ?? []
  expect(options.api_host).toBe('https://figures.test')
  const timestamp = new Date()
  // Calls the hook that the client would run on each outgoing event. The personal fields sit in
  // `properties`, while URLs are also cleaned in `$set_once`; the date and the text `$direct` must
  // pass unchanged.
  const sent = options.before_send({
    timestamp,
    properties: {
      $ip: '192.0.2.1',
      email: 'a@b.lk',
      phone: '1',
      display_name: 'A',
      $current_url: 'https://cards.test/signin?code=s3cret#x',
    },
    $set_once: { $initial_current_url: 'https://cards.test/?ref=ABCDEFGH', $initial_referrer: '$direct' },
  })
  expect(sent).toEqual({
    timestamp,
    properties: { $current_url: 'https://cards.test/signin' },
    $set_once: { $initial_current_url: 'https://cards.test/', $initial_referrer: '$direct' },
  })
})

test('if the client fails to start, events are ignored', async () => {
  const warning = vi.spyOn(console, 'warn').mockImplementation(() => {})
  // Fails only once. A second `init` would succeed, so the repeated `false` and the single call
  // show that a failed start is not retried.
  client.init.mockImplementationOnce(() => {
    throw new Error('blocked')
  })
  const { consentStore, initProductAnalytics, trackFriendInvite } = await open()
  consentStore.save(answer(true))
  expect(await initProductAnalytics('key')).toBe(false)
  expect(await initProductAnalytics('key')).toBe(false)
  trackFriendInvite('whatsapp')
  expect(client.init).toHaveBeenCalledOnce()
  expect(warning.mock.calls[0]?.[0]).toMatch(/^\[observability\]/)
})

// The sign-in emitter stands for all emitters, which share one path. `provider: 'email'` is kept
// because "email" is forbidden only as a whole property name or directly before a colon.
test.each([
  [
    'keeps allowed properties',
    { mode: 'solo_vs_bots', hand_count: 7, voice_enabled: false },
    { mode: 'solo_vs_bots', hand_count: 7, voice_enabled: false },
  ],
  ['drops unknown keys and invalid numbers', { score: 12, hand_count: Number.NaN, entry: null }, {}],
  ['drops texts with words about money', { mode: 'High Stakes', provider: 'email' }, { provider: 'email' }],
  ['cuts long texts', { surface: 'x'.repeat(150) }, { surface: 'x'.repeat(100) }],
])('%s', async (_name, props, sent) => {
  const { consentStore, initProductAnalytics, emitSigninComplete } = await open()
  consentStore.save(answer(true))
  await initProductAnalytics('key')
  emitSigninComplete(props)
  expect(client.capture).toHaveBeenCalledExactlyOnceWith('signin_complete', sent)
})

// The error does not reach the caller: `marketingEmit` catches it and logs its message. No consent
// is needed here, because the event is dropped before it gets to the client.
test.each([
  ['rage_quit', {}, 'Marketing event "rage_quit" is not in the canonical catalog'],
  ['app_open', { surface: 'my Email: a' }, 'Marketing event "app_open" contains forbidden field fragment: email'],
])('%s with %j throws', async (name, props, message) => {
  const warning = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { marketingEmit } = await open()
  marketingEmit(name, props)
  expect(warning).toHaveBeenCalledWith(`[marketingEmit] ${name} dropped:`, message)
})
