import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { getGuestDeviceId } from '../../accounts/guest/guestDeviceId'
import { loadPendingSignIn } from '../../accounts/redirect/loadPendingSignIn'
import { authStore } from '../../accounts/session/authStore'
import { isSurelySignedOut } from '../../accounts/session/isSurelySignedOut'
import { initMatchPacing } from '../../lobby/pacing/matchPacing'
import { fetchRuntimeSocketConfig } from '../../online/socket/runtimeSocketConfig'
import { APP_VERSION } from '../../shell/analytics/appVersion'
import { appPlatform, emitAppOpen } from '../../shell/analytics/marketingEvents'
import { initProductAnalytics } from '../../shell/analytics/productAnalytics'
import { audioPrefs, loadAndApplyAudioPrefs } from '../../shell/audio/audioPrefs'
import { backendOrUndefined, delayClientUntil } from '../../shell/backend/backend'
import { withTimeout } from '../../shell/backend/withTimeout'
import { hasConsent, whenConsented } from '../../shell/consent/consent'
import { hasDoNotTrack } from '../../shell/consent/doNotTrack'
import { isPhoneApp } from '../../shell/device/bridge'
import { supportTranslatedPages } from '../../shell/device/translatedPage'
import { pauseWhenIdle } from '../../shell/motion/idlePage'
import { applyMotionPreference } from '../../shell/motion/motionPreference'
import { storePendingReferralCode } from '../../shell/sharing/referral'
import { REFERRAL_PARAMETER } from '../../shell/sharing/referralParameter'
import { beaconClient } from '../../shell/telemetry/beaconClient'
import {
  flushClientQualityTelemetry,
  initClientQualityTelemetry,
  recordClientError,
  recordColdStart,
} from '../../shell/telemetry/clientQuality'
import { AppRouter } from '../AppRouter'
import { firstPageRendered } from '../firstScreen/firstScreen'
import { onFirstPaint } from './firstPaint'
import { installFocusHygiene } from './focusHygiene'
import { installGlobalErrorListeners } from './globalErrorListeners'
import { keepFocusNearby } from './keepFocusNearby'
import { loadPageTags } from './pageTags'
import { startThirdPartyScripts } from './thirdPartyScripts'

/** Runs a startup step. An error in it must not prevent the steps after it. */
function runStartupStep(run: () => unknown) {
  try {
    Promise.resolve(run()).catch(() => {})
  } catch {
    // Errors in startup steps are ignored.
  }
}

const sendAppOpen = (start_type: 'cold' | 'warm') =>
  emitAppOpen({ start_type, platform: appPlatform(), app_version: APP_VERSION })

let reportCrash = (_error: Error) => {}

async function startCrashReporting(dsn: string | undefined) {
  if (!dsn || hasDoNotTrack()) return
  const { initCrashReporting, captureCrashException } = await import('./crashReporting')
  reportCrash = captureCrashException
  await initCrashReporting(dsn)
}

/**
 * Starts crash reports and product analytics if they are configured and the player has consented, then reports the
 * visit.
 */
function startObservability() {
  const { VITE_CRASH_REPORT_DSN: dsn, VITE_ANALYTICS_KEY: key, VITE_ANALYTICS_HOST: host } = import.meta.env
  whenConsented('analytics', async () => {
    await Promise.allSettled([startCrashReporting(dsn), initProductAnalytics(key, host)])
    runStartupStep(() => sendAppOpen('cold'))
  })
}

let isLeavingPage = false

/** Sends queued telemetry when the page is hidden, because it may be closed without another event. */
function flushOnPageHide() {
  isLeavingPage = true
  runStartupStep(flushClientQualityTelemetry)
  isLeavingPage = false
}

/** After this time the page is shown, although the backend has not responded to the sign-in in its URL. */
const SIGN_IN_TIMEOUT_MS = 8000

/** If the first page loads within this time, no loading indicator is shown. */
const SPINNER_DELAY_MS = 150

/**
 * Starts the application after its code has loaded. Steps that are not awaited run in parallel with the first render.
 */
export async function startApp(root: HTMLElement, firstPage: Promise<unknown>) {
  if (isSurelySignedOut()) delayClientUntil(firstPageRendered)
  runStartupStep(applyMotionPreference)
  firstPageRendered.then(() => [pauseWhenIdle, installFocusHygiene].forEach(runStartupStep))
  // Before the first render, because a redirect removes the code from the URL.
  runStartupStep(() => storePendingReferralCode(new URLSearchParams(window.location.search).get(REFERRAL_PARAMETER)))
  runStartupStep(loadAndApplyAudioPrefs)
  // The sound settings can also change in another tab.
  audioPrefs.subscribe(loadAndApplyAudioPrefs)
  runStartupStep(() =>
    initClientQualityTelemetry({
      resolveClient() {
        // While the device is offline, no client is returned. The reports then stay queued instead of being lost.
        if (navigator.onLine === false) return undefined
        return isLeavingPage ? beaconClient() : backendOrUndefined()
      },
      appVersion: APP_VERSION,
      platform: appPlatform(),
      // Without consent to analytics, each visit counts as a new user.
      resolveUserId: () => (hasConsent('analytics') ? getGuestDeviceId() : null),
    }),
  )
  runStartupStep(() =>
    installGlobalErrorListeners({
      captureException(error) {
        runStartupStep(() => reportCrash(error))
        runStartupStep(() => recordClientError(error, { kind: 'uncaught_error' }))
      },
    }),
  )
  const signIn = withTimeout(SIGN_IN_TIMEOUT_MS, loadPendingSignIn()).catch(() => {})
  runStartupStep(() =>
    startThirdPartyScripts(signIn, () => {
      runStartupStep(startObservability)
      runStartupStep(loadPageTags)
    }),
  )
  window.addEventListener('pageshow', (event) => event.persisted && runStartupStep(() => sendAppOpen('warm')))
  runStartupStep(keepFocusNearby)
  runStartupStep(supportTranslatedPages)
  if (isPhoneApp()) {
    runStartupStep(async () => (await import('./nativeSignIn')).listenForNativeSignIns())
    runStartupStep(async () => (await import('./phoneBack')).listenForPhoneBack())
  }
  runStartupStep(() =>
    (screen.orientation as { lock?: (to: string) => Promise<void> } | undefined)?.lock?.('landscape'),
  )
  runStartupStep(initMatchPacing)
  const firstPageOrTimeout = Promise.race([firstPage, new Promise((resolve) => setTimeout(resolve, SPINNER_DELAY_MS))])
  await Promise.all([signIn, firstPageOrTimeout])
  // Loads the session state before the first render, which avoids a second render.
  runStartupStep(() => authStore.subscribe(() => {}))
  // Renders synchronously, so that other work of the browser does not delay the first page.
  flushSync(() => createRoot(root).render(<AppRouter />))
  runStartupStep(async () => {
    await firstPageRendered
    await fetchRuntimeSocketConfig()
  })
  runStartupStep(() => onFirstPaint((latencyMs) => recordColdStart({ latencyMs })))
  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === 'hidden') flushOnPageHide()
  })
  window.addEventListener('pagehide', flushOnPageHide)
}
