import { appLinks } from '../../shell/device/appLinks'
import { isPhoneApp } from '../../shell/device/bridge'
import { parseUrl } from '../../shell/texts/parseUrl'
import { type ExchangeClient, exchangeCode } from './exchangeCode'
import { clearPendingAuthorizeUrl } from './launchOAuth'
import {
  getOAuthDiagEvents,
  isOAuthConsoleDiagEnabled,
  logOAuthDiag,
  type OAuthDiagInfo,
  urlShape,
  writeOAuthConsoleLine,
} from './oauthDiagLog'
import { parseOAuthCallbackUrl } from './redirectUrls'

type ListenerHandle = { remove(): Promise<void> }

export type AppEvents = {
  addListener(event: 'appUrlOpen', listener: (openEvent: { url?: string }) => void): Promise<ListenerHandle>
  getLaunchUrl?(): Promise<{ url?: string } | null | undefined>
}
export type ClosingBrowser = {
  close(): Promise<void>
  addListener?(event: 'browserFinished', listener: () => void): Promise<ListenerHandle>
}

export type NativeCallbackOptions = {
  getClient: () => ExchangeClient | null | undefined
  onSuccess?: () => void
  onError?: (reason: string) => void
  /** Tests pass fake plugins here. */
  app?: AppEvents
  browser?: ClosingBrowser | null
  writeLine?: (name: string, info?: OAuthDiagInfo) => void
}

/**
 * Completes provider sign-ins in the phone app: receives the URL that opened the app, exchanges its code for a session
 * and reports the result. Returns a function that removes the listeners.
 */
export async function installNativeOAuthCallbackHandler(options: NativeCallbackOptions): Promise<() => Promise<void>> {
  if (!options.app && !isPhoneApp()) return async () => {}
  const app: AppEvents = options.app ?? appLinks
  // Plugins must not be awaited: they are proxies that accept any method name, including "then".
  const browser: ClosingBrowser | null =
    options.browser === undefined ? (await import('@capacitor/browser')).Browser : options.browser

  const writesToConsole = isOAuthConsoleDiagEnabled()
  const writeLine = options.writeLine ?? writeOAuthConsoleLine
  const log = (name: string, info?: OAuthDiagInfo) => {
    logOAuthDiag(name, info)
    if (writesToConsole) writeLine(name, info)
  }
  const fail = (reason: string) => options.onError?.(reason)
  const handled = new Set<string>()

  async function handle(url: string | undefined, source: 'app_url_open' | 'launch_url') {
    if (!url) return
    log('native.oauth.app_url_open_received', { source, url_shape: urlShape(url) })
    if (parseUrl(url)?.searchParams.get('bridge') === '1') log('native.oauth.callback_from_return_bridge', { source })
    const result = parseOAuthCallbackUrl(url)
    if (result.kind === 'ignore') return log('native.oauth.callback_ignored', { source })

    // The phone may report the same URL twice: as the launch URL and as an "appUrlOpen" event.
    const key = result.kind === 'code' ? `code::${result.code}` : `error::${result.error}::${result.description ?? ''}`
    if (handled.has(key)) return log('native.oauth.duplicate_callback_skipped', { source })
    handled.add(key)
    clearPendingAuthorizeUrl()
    try {
      if (browser) {
        await browser.close()
        log('native.oauth.browser_close')
      }
    } catch {
      // Closing the browser fails if the player has already closed it.
    }

    if (result.kind === 'error') {
      log('native.oauth.callback_has_error', { error: result.error })
      return fail(result.description || `Sign-in cancelled (${result.error})`)
    }
    log('native.oauth.callback_has_code')
    const reason = await exchangeCode(result.code, options.getClient(), log)
    if (reason) return fail(reason)
    log('native.oauth.route_lobby')
    options.onSuccess?.()
  }

  log('native.oauth.listener_install')
  const listenerHandles = [await app.addListener('appUrlOpen', ({ url }) => void handle(url, 'app_url_open'))]
  try {
    const launchLink = await app.getLaunchUrl?.()
    if (launchLink?.url) {
      log('native.oauth.launch_url_found', { url_shape: urlShape(launchLink.url) })
      handle(launchLink.url, 'launch_url')
    }
  } catch {
    // If the launch URL cannot be read, the app still receives later "appUrlOpen" events.
  }
  try {
    if (browser?.addListener) listenerHandles.push(await browser.addListener('browserFinished', () => logFinished(log)))
  } catch {
    // The sign-in also works without the "browserFinished" event, which is only logged.
  }
  return async () => {
    await Promise.allSettled(listenerHandles.map((listener) => listener.remove()))
  }
}

/** Logs whether the browser was closed with or without a response from the provider. */
function logFinished(log: (name: string) => void) {
  const newestFirst = [...getOAuthDiagEvents()].reverse()
  const openEvent = newestFirst.find(({ name }) => name === 'native.oauth.browser_open')
  if (!openEvent) return
  const responseEvent = newestFirst.find(
    ({ name }) => name === 'native.oauth.app_url_open_received' || name === 'native.oauth.launch_url_found',
  )
  const hasResponse = responseEvent !== undefined && responseEvent.t >= openEvent.t
  log(`native.oauth.browser_finished_${hasResponse ? 'after' : 'without'}_callback`)
}
