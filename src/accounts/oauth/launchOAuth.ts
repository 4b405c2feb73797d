import { getNativePlatform } from '../../shell/device/bridge'
import { logOAuthDiag } from './oauthDiagLog'

const OAUTH_LAUNCH_TIMEOUT_MS = 2500

export type OAuthLaunchResult = { launcher: 'browser' | 'fallback'; ok: true } | OAuthLaunchFailure
type OAuthLaunchFailure = { launcher: 'browser' | 'fallback'; ok: false; reason: string }

export type InAppBrowser = { open(options: { url: string }): Promise<unknown> }
export type SystemLauncher = { openUrl(options: { url: string }): Promise<{ completed?: boolean } | undefined> }

export type OAuthLaunchOptions = {
  platform?: 'web' | 'android' | 'ios'
  timeoutMs?: number
  /** Tests pass fake plugins here. Null simulates a phone without the plugin. */
  browser?: InAppBrowser | null
  launcher?: SystemLauncher | null
}

/** URL of the sign-in provider's page that was opened last. Empty after the provider has responded. */
let pendingAuthorizeUrl = ''

export const hasPendingAuthorizeUrl = () => pendingAuthorizeUrl !== ''
export function clearPendingAuthorizeUrl() {
  pendingAuthorizeUrl = ''
}

/** Returns a short error message without URLs, because these may contain codes. */
function toShortReason(thrown: unknown, fallback: string): string {
  const message = thrown instanceof Error ? thrown.message : thrown
  const text = typeof message === 'string' && message !== '' ? message : fallback
  return text.slice(0, 120).replace(/https?:\/\/\S*/g, '<url>')
}

type OpenAttempt = {
  /** Names this attempt in the log, where `_start`, `_success`, `_error` or `_timeout` is appended. */
  step: string
  reasonPrefix: string
  timeoutMs: number
  open: (() => Promise<unknown>) | null
  isRejected?: (result: unknown) => boolean
}

/** Tries to open the sign-in provider's page. Returns undefined on success, otherwise the reason for the failure. */
async function tryToOpenPage({
  step,
  reasonPrefix,
  timeoutMs,
  open,
  isRejected,
}: OpenAttempt): Promise<string | undefined> {
  logOAuthDiag(`${step}_start`)
  const failed = (loggedReason: string, reason: string) => {
    logOAuthDiag(`${step}_error`, { reason: loggedReason })
    return reason
  }
  if (!open) return failed('plugin_unavailable', `${reasonPrefix}_plugin_unavailable`)
  const timedOut = Symbol('late')
  let timer: ReturnType<typeof setTimeout> | undefined
  const timeout = new Promise((resolve) => {
    timer = setTimeout(() => resolve(timedOut), timeoutMs)
  })
  try {
    const result = await Promise.race([open(), timeout])
    if (result === timedOut) {
      logOAuthDiag(`${step}_timeout`, { stage: 'open_call' })
      return `${reasonPrefix}_open_timeout`
    }
    if (isRejected?.(result)) return failed('completed_false', `${reasonPrefix}_open_returned_false`)
    logOAuthDiag(`${step}_success`)
  } catch (thrown) {
    const reason = toShortReason(thrown, `${reasonPrefix}_open_threw`)
    return failed(reason, reason)
  } finally {
    clearTimeout(timer)
  }
}

/**
 * Loads the phone's plugins on demand, because browsers never need them. They are returned inside an object: the
 * plugins are proxies, and awaiting one would call its `then` method.
 */
async function phonePlugins() {
  const [browser, launcher] = await Promise.allSettled([
    import('@capacitor/browser'),
    import('@capacitor/app-launcher'),
  ])
  return {
    browser: browser.status === 'fulfilled' ? browser.value.Browser : null,
    launcher: launcher.status === 'fulfilled' ? launcher.value.AppLauncher : null,
  }
}

/** Opens the sign-in provider's page inside the phone app, or in the phone's browser if that fails. Never throws. */
export async function launchOAuthAuthorizeUrl(
  url: unknown,
  options: OAuthLaunchOptions = {},
): Promise<OAuthLaunchResult> {
  if (typeof url !== 'string' || url === '') return { launcher: 'browser', ok: false, reason: 'no_authorize_url' }
  const { platform = getNativePlatform(), timeoutMs = OAUTH_LAUNCH_TIMEOUT_MS } = options
  pendingAuthorizeUrl = url
  logOAuthDiag('native.oauth.launcher_selected', { launcher: 'browser', platform })

  const defaultPlugins =
    options.browser === undefined || options.launcher === undefined ? await phonePlugins() : undefined
  const browser = options.browser === undefined ? defaultPlugins?.browser : options.browser
  const launcher = options.launcher === undefined ? defaultPlugins?.launcher : options.launcher

  const browserError = await tryToOpenPage({
    step: 'native.oauth.browser_open',
    reasonPrefix: 'browser',
    timeoutMs,
    open: browser ? () => browser.open({ url }) : null,
  })
  if (browserError === undefined) {
    logOAuthDiag('native.oauth.browser_open')
    return { launcher: 'browser', ok: true }
  }
  logOAuthDiag('native.oauth.launcher_fallback_used', { from: 'browser', to: 'external_browser', reason: browserError })
  const launcherError = await tryToOpenPage({
    step: 'native.oauth.external_browser_open',
    reasonPrefix: 'external',
    timeoutMs,
    open: launcher ? () => launcher.openUrl({ url }) : null,
    isRejected: (result) => typeof result === 'object' && result !== null && 'completed' in result && !result.completed,
  })
  return launcherError === undefined
    ? { launcher: 'fallback', ok: true }
    : { launcher: 'fallback', ok: false, reason: launcherError || browserError }
}

export async function relaunchPendingAuthorizeUrl(options: OAuthLaunchOptions = {}): Promise<OAuthLaunchResult> {
  if (!hasPendingAuthorizeUrl()) return { launcher: 'browser', ok: false, reason: 'no_pending_authorize_url' }
  return launchOAuthAuthorizeUrl(pendingAuthorizeUrl, { platform: 'android', ...options })
}
