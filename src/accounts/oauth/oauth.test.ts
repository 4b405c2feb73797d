// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import {
  clearPendingAuthorizeUrl,
  hasPendingAuthorizeUrl,
  launchOAuthAuthorizeUrl,
  relaunchPendingAuthorizeUrl,
} from './launchOAuth'
import { type AppEvents, installNativeOAuthCallbackHandler, type NativeCallbackOptions } from './nativeCallback'
import { clearOAuthDiag, getOAuthDiagEvents, logOAuthDiag, urlShape } from './oauthDiagLog'
import { formatOAuthDiagReport } from './oauthDiagReport'
import {
  APP_CALLBACK_URL,
  buildAndroidIntentUrl,
  buildCustomSchemeReturnUrl,
  classifyBridgeArrival,
  parseOAuthCallbackUrl,
} from './redirectUrls'

/**
 * Drops the shared prefix so that tests can compare short names. A name without the prefix, such
 * as "step 0", passes through unchanged.
 */
const logged = () => getOAuthDiagEvents().map(({ name }) => name.replace('native.oauth.', ''))

// The log and the pending authorize URL are module state that outlives a test. Without this reset,
// the length checks and the checks on the first entry would also see entries of earlier tests.
beforeEach(() => {
  clearOAuthDiag()
  clearPendingAuthorizeUrl()
})

// The app reads a code from the query only, so the same code in the fragment is ignored, while
// errors are accepted from both places. An "error_code" stands in for a missing "error". The web
// address carries a code too, but it lacks the app's own prefix and therefore does not count as a
// sign-in.
test.each([
  [`${APP_CALLBACK_URL}?code=abc`, { kind: 'code', code: 'abc' }],
  [`${APP_CALLBACK_URL}#error_code=gone`, { kind: 'error', error: 'gone', description: null }],
  [`${APP_CALLBACK_URL}?error=no&error_description=Not%20now`, { kind: 'error', error: 'no', description: 'Not now' }],
  [`${APP_CALLBACK_URL}#code=abc`, { kind: 'ignore' }],
  ['https://example.com/r/ABC123?code=abc', { kind: 'ignore' }],
  [undefined, { kind: 'ignore' }],
])('the callback URL %s is parsed', (url, result) => expect(parseOAuthCallbackUrl(url)).toEqual(result))

test('the bridge page passes the provider’s response on to the app', () => {
  const page = 'https://example.com/auth/native-callback'
  // The space in the code is decoded and then written again as "+", "state" moves from the
  // fragment to the query, and "next" is dropped because only listed parameters are forwarded.
  const target = buildCustomSchemeReturnUrl(`${page}?code=a%20b&next=evil#state=s1`)
  expect(target).toBe(`${APP_CALLBACK_URL}?code=a+b&state=s1&bridge=1`)
  // An empty query value still wins over the fragment, since "??" falls through only on null. The
  // empty value is then skipped, which leaves just the bridge marker.
  expect(buildCustomSchemeReturnUrl(`${page}?code=#code=abc`)).toBe(`${APP_CALLBACK_URL}?bridge=1`)
  // Passing undefined selects the default package id, so the test also pins that constant.
  expect(buildAndroidIntentUrl(target, undefined, page)).toBe(
    'intent://auth/callback?code=a+b&state=s1&bridge=1#Intent;scheme=com.ravizidezoze.velmora304;' +
      'package=com.ravizidezoze.velmora304;S.browser_fallback_url=https%3A%2F%2Fexample.com%2Fauth%2Fnative-callback;end',
  )
  // A state without a code or an error is not a provider's response, so it counts as a direct
  // visit.
  expect(['?code=1', '#error=x', '', '?state=1'].map((rest) => classifyBridgeArrival(page + rest))).toEqual([
    'callback',
    'error',
    'direct_visit',
    'direct_visit',
  ])
})

const AUTHORIZE = 'https://backend.example/authorize?provider=google'
/**
 * Stands for a plugin call that never settles, so only the launcher's own timeout can end the
 * wait.
 */
const pendingForever = () => new Promise<never>(() => {})

test('if the in-app browser does not open, the phone’s browser is used, and the page can be opened again', async () => {
  const openUrl = vi.fn(async () => ({ completed: true }))
  // The timeout of 5 ms keeps the test short, as the fake browser never answers.
  const options = { timeoutMs: 5, browser: { open: pendingForever }, launcher: { openUrl } }
  expect(await launchOAuthAuthorizeUrl(AUTHORIZE, options)).toEqual({ launcher: 'fallback', ok: true })
  expect(getOAuthDiagEvents().find(({ name }) => name.endsWith('launcher_fallback_used'))?.info).toMatchObject({
    reason: 'browser_open_timeout',
  })
  // A successful launch keeps the URL pending, which is what allows a second opening. Only the
  // explicit clearing below makes the next attempt fail.
  expect(await relaunchPendingAuthorizeUrl(options)).toMatchObject({ ok: true })
  expect(openUrl).toHaveBeenLastCalledWith({ url: AUTHORIZE })
  clearPendingAuthorizeUrl()
  expect(await relaunchPendingAuthorizeUrl(options)).toMatchObject({ reason: 'no_pending_authorize_url' })
})

// Each row is the fallback launcher's behaviour and the reason expected for it: a refusal, no
// answer, a rejection and a missing plugin. In the rejection, the address inside the message is
// replaced by "<url>", so the authorize URL does not reach the result.
test.each([
  [async () => ({ completed: false }), 'external_open_returned_false'],
  [pendingForever, 'external_open_timeout'],
  [async () => Promise.reject(new Error(`no way to ${AUTHORIZE} today`)), 'no way to <url> today'],
  [null, 'external_plugin_unavailable'],
])('if no browser opens, the last error is returned (%#)', async (openUrl, reason) => {
  // Stays null for the last row, which means that there is no launcher at all, as opposed to one
  // that fails.
  const launcher = openUrl && { openUrl }
  const result = await launchOAuthAuthorizeUrl(AUTHORIZE, { timeoutMs: 5, browser: null, launcher })
  expect(result).toEqual({ launcher: 'fallback', ok: false, reason })
  // The URL remains pending after a failure too, so the player can try again.
  expect(hasPendingAuthorizeUrl()).toBe(true)
})

/**
 * Installs the real handler on a fake phone and returns the spies along with a way to deliver
 * further URLs. A launch URL is picked up during installation, before the caller gets the result.
 * Each call creates a separate handler with its own memory of handled URLs.
 */
async function phone(options: Partial<NativeCallbackOptions> = {}, launchUrl?: string) {
  let open: (link: { url?: string }) => void = () => {}
  const app: AppEvents = {
    async addListener(_event, listener) {
      // Keeps the handler's listener so that the test can fire it later. The event name can be
      // ignored because, without a browser, only "appUrlOpen" is registered.
      open = listener
      return { remove: async () => {} }
    },
    getLaunchUrl: async () => (launchUrl ? { url: launchUrl } : null),
  }
  const exchangeCodeForSession = vi.fn(async () => ({ error: null }))
  const getSession = async () => ({ data: { session: {} } })
  const onSuccess = vi.fn()
  const onError = vi.fn()
  const getClient = () => ({ auth: { exchangeCodeForSession, getSession } })
  const writeLine = () => {}
  // The browser is null and not undefined, because undefined would make the handler import the
  // Capacitor plugin. The caller's options are spread last so that they replace the defaults.
  await installNativeOAuthCallbackHandler({ app, browser: null, getClient, onSuccess, onError, writeLine, ...options })
  return {
    exchangeCodeForSession,
    onSuccess,
    onError,
    async open(url: string) {
      open({ url })
      // The listener returns nothing to wait for, so a timer lets the queued promise callbacks of
      // the exchange run before the test checks its spies.
      await new Promise((settled) => setTimeout(settled))
    },
  }
}

// The launch URL and the event carry the same code and so give the same key, "code::abc". The
// handler stores that key before its first await, so the second delivery is skipped even if the
// first exchange is still running.
test('a code that is received twice is exchanged once', async () => {
  const url = `${APP_CALLBACK_URL}?code=abc&bridge=1`
  const { open, exchangeCodeForSession, onSuccess } = await phone({}, url)
  await open(url)
  expect(exchangeCodeForSession).toHaveBeenCalledExactlyOnceWith('abc')
  expect(onSuccess).toHaveBeenCalledOnce()
  expect(logged()).toContain('duplicate_callback_skipped')
  expect(JSON.stringify(getOAuthDiagEvents())).not.toContain('abc')
})

test('errors after the provider’s redirect are reported to the player', async () => {
  const cancelled = await phone()
  await cancelled.open(`${APP_CALLBACK_URL}?error=access_denied`)
  expect(cancelled.onError).toHaveBeenCalledWith('Sign-in cancelled (access_denied)')

  const auth = {
    // The exchange itself reports no error here. The failure shows only when the session is read
    // back and turns out to be null.
    exchangeCodeForSession: async () => ({ error: null }),
    getSession: async () => ({ data: { session: null } }),
  }
  const unstored = await phone({ getClient: () => ({ auth }) })
  await unstored.open(`${APP_CALLBACK_URL}?code=1`)
  expect(unstored.onError).toHaveBeenCalledWith(expect.stringContaining('no session was stored'))
  expect(unstored.onSuccess).not.toHaveBeenCalled()

  const alone = await phone({ getClient: () => undefined })
  // The code "1" can be used again because this phone has its own handler. With a shared one it
  // would be skipped as a duplicate.
  await alone.open(`${APP_CALLBACK_URL}?code=1`)
  expect(alone.onError).toHaveBeenCalledWith(expect.stringContaining('backend client is unavailable'))
})

test('the log keeps thirty entries for half an hour and contains no secrets', async () => {
  // The key "has_code_challenge" contains "code", so even its boolean is hidden. The text is one
  // character over the limit of 256.
  logOAuthDiag('first', { provider: 'google', has_code_challenge: true, reason: null, more: {}, text: 'x'.repeat(257) })
  expect(getOAuthDiagEvents()[0]?.info).toEqual({
    provider: 'google',
    has_code_challenge: '<redacted>',
    reason: null,
    more: '[object]',
    text: '<redacted-long-string>',
  })
  // Together with "first" this makes 31 entries, so the oldest one falls out and "step 0" becomes
  // the first.
  for (let i = 0; i < 30; i++) logOAuthDiag(`step ${i}`)
  expect(getOAuthDiagEvents()).toHaveLength(30)
  expect(logged()[0]).toBe('step 0')

  const eventAt = (name: unknown, minutes: number, t: unknown = Date.now() - minutes * 60_000) => ({ name, t })
  // Only the last entry is valid and recent enough. The others are not an object, have no name,
  // have a time that is not a number, or are 31 minutes old.
  const stored = [7, eventAt(undefined, 1), eventAt('odd', 1, 'now'), eventAt('old', 31), eventAt('kept', 29)]
  localStorage.setItem('velmora304:oauth-diag-events', JSON.stringify(stored))
  // The import below would otherwise return the module that is already loaded, with its existing
  // record, and the stored entries would not go through the schema.
  vi.resetModules()
  const reloaded = await import('./oauthDiagLog')
  expect(reloaded.getOAuthDiagEvents().map(({ name }) => name)).toEqual(['kept'])
})

test('the report works with an empty log', () => {
  const lines = formatOAuthDiagReport().split('\n')
  // Five header lines and the empty string after the last line break make six.
  expect(lines).toHaveLength(6)
  expect(lines.slice(3)).toEqual(['Events: 0/30', '---', ''])
})

// The port is left out along with the query and the fragment.
test.each([
  ['https://a.example:8443/x/y?code=1#z', 'https://a.example/x/y'],
  [`${APP_CALLBACK_URL}?code=1`, APP_CALLBACK_URL],
  ['', '<empty>'],
  ['no address', '<unparseable>'],
])('%s is logged as %s', (url, shape) => expect(urlShape(url)).toBe(shape))
