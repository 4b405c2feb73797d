/*
 * Starts a provider's sign-in through the form and then watches for signs that its page did not
 * open. On the web, a timer runs until the page is hidden or loses the focus. In the phone app, a
 * shorter timer leads to the retry button if an authorize URL is still pending. `stopWatching`
 * holds the function that cancels the current watch, so a new attempt or leaving the page can end
 * it.
 */
import { useEffect, useRef, useState } from 'react'
import { isNativeRuntime } from '../../shell/device/bridge'
import { hasPendingAuthorizeUrl, relaunchPendingAuthorizeUrl } from '../oauth/launchOAuth'
import { logOAuthDiag } from '../oauth/oauthDiagLog'
import type { AuthProviderId } from '../session/authClient'
import { friendlyAuthError } from '../session/friendlyAuthError'
import { PROVIDER_NAMES } from '../session/oauthProviders'
import type { SignInForm } from './useSignInForm'

const STILL_OPENING_MS = 25_000
const NO_CALLBACK_MS = 8000

/**
 * Detects that a sign-in provider's page does not open. On the web, the form then shows an error. In the phone app, it
 * shows a button to try again.
 */
export function useProviderError(form: SignInForm) {
  const { change, startProvider } = form
  const [lastProvider, setLastProvider] = useState<AuthProviderId | null>(null)
  const [visible, setVisible] = useState(false)
  const [relaunching, setRelaunching] = useState(false)
  // Timers and listeners outlive the render that created them. These refs let them read the
  // current provider and call the current `change`.
  const redirecting = useRef(form.redirecting)
  redirecting.current = form.redirecting
  const latestChange = useRef(change)
  latestChange.current = change
  const stopWatching = useRef(() => {})
  const hasLeftPage = useRef(false)

  useEffect(() => {
    // React's Strict Mode runs the clean-up and then the effect again after mounting. Without this
    // reset, the flag would stay true and `start` would end early.
    hasLeftPage.current = false
    const onError = (event: Event) => {
      const reason: unknown = event instanceof CustomEvent ? event.detail?.reason : undefined
      // A missing, empty or non-text reason gets this general text.
      const text = typeof reason === 'string' && reason ? reason : 'Sign-in could not finish.'
      latestChange.current({ error: friendlyAuthError(text, 'oauth'), info: null })
    }
    window.addEventListener('velmora304:oauth-error', onError)
    return () => {
      hasLeftPage.current = true
      stopWatching.current()
      window.removeEventListener('velmora304:oauth-error', onError)
    }
  }, [])

  function offerRelaunch(provider: AuthProviderId, trigger: 'launcher_failed' | 'no_callback_after_8s') {
    // Without a pending URL, the retry button would have nothing to open.
    if (hasLeftPage.current || !hasPendingAuthorizeUrl()) return
    setVisible(true)
    logOAuthDiag('native.oauth.open_trouble_fallback_visible', { provider, trigger })
  }

  /**
   * Shows an error after a timeout, unless the page was hidden or lost the focus, which means that the provider's page
   * has opened.
   */
  function watchOpening(provider: AuthProviderId) {
    // `stop` names `timer` and `onVisibility` before their declarations, which works because it is
    // not called until both exist.
    const stop = () => {
      clearTimeout(timer)
      document.removeEventListener('visibilitychange', onVisibility)
      window.removeEventListener('pagehide', stop)
      window.removeEventListener('blur', stop)
    }
    const onVisibility = () => document.hidden && stop()
    const timer = setTimeout(() => {
      // If the attempt has ended or another provider has been chosen meanwhile, the message would
      // be out of date.
      if (!document.hidden && redirecting.current === provider) {
        const name = PROVIDER_NAMES[provider]
        const error = `Still opening ${name} sign-in. If nothing happens, please retry or use Enter as Guest.`
        latestChange.current({ error, redirecting: null })
      }
      stop()
    }, STILL_OPENING_MS)
    document.addEventListener('visibilitychange', onVisibility)
    window.addEventListener('pagehide', stop)
    window.addEventListener('blur', stop)
    stopWatching.current = stop
  }

  return {
    lastProvider,
    visible,
    relaunching,

    async start(provider: AuthProviderId) {
      setVisible(false)
      setLastProvider(provider)
      const result = await startProvider(provider)
      // The player may leave during the wait. A watch that began after the clean-up would have
      // nothing to cancel it.
      if (hasLeftPage.current) return
      // Ends the watch of an earlier attempt, so that its timer cannot report on this one.
      stopWatching.current()
      if (isNativeRuntime()) {
        if (!result.ok) return offerRelaunch(provider, 'launcher_failed')
        const timer = setTimeout(() => offerRelaunch(provider, 'no_callback_after_8s'), NO_CALLBACK_MS)
        stopWatching.current = () => clearTimeout(timer)
      } else if (result.ok) watchOpening(provider)
    },

    async relaunch() {
      logOAuthDiag('native.oauth.open_trouble_fallback_clicked')
      setRelaunching(true)
      // A rejected promise counts as a failure, so the button does not remain at "Opening…".
      const result = await relaunchPendingAuthorizeUrl().catch(() => ({ ok: false }))
      if (!result.ok) change({ error: 'Could not open the browser. Try again or use Enter as Guest.' })
      setRelaunching(false)
    },
  }
}
