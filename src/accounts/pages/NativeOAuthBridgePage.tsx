import { useEffect, useState } from 'react'
import { logOAuthDiag, urlShape } from '../oauth/oauthDiagLog'
import { buildAndroidIntentUrl, buildCustomSchemeReturnUrl, classifyBridgeArrival } from '../oauth/redirectUrls'
import './NativeOAuthBridgePage.css'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import '../../shell/controls/controls.css'

const RETRY_DELAY_MS = 800

/** Opens a URL with the app's own scheme. If the app is not installed, browsers do nothing or throw. */
function openAppUrl(url: string) {
  try {
    window.location.assign(url)
  } catch {
    // If the app does not open, the player can use the link on the page.
  }
}

function parseRedirect() {
  const appUrl = buildCustomSchemeReturnUrl(window.location.href)
  return {
    target: appUrl,
    intentUrl: buildAndroidIntentUrl(appUrl),
    arrival: classifyBridgeArrival(window.location.href),
  }
}

/**
 * The page to which providers redirect sign-ins that started in the phone app. It passes the response on to the app.
 */
export function NativeOAuthBridgePage() {
  const [{ target: appUrl, intentUrl, arrival }] = useState(parseRedirect)
  const [hasTriedToOpenApp, setHasTriedToOpenApp] = useState(false)

  useEffect(() => {
    logOAuthDiag('native.oauth.bridge_page_rendered', { arrival })
    logOAuthDiag('native.oauth.bridge_page_arrived', { arrival, target_shape: appUrl ? urlShape(appUrl) : null })
    if (!appUrl) return
    logOAuthDiag('native.oauth.bridge_target_shape', {
      target_shape: urlShape(appUrl),
      has_intent_url: intentUrl !== null,
    })
    logOAuthDiag('native.oauth.bridge_auto_return_attempt', {
      method: intentUrl ? 'intent_url' : 'custom_scheme',
      arrival,
    })
    openAppUrl(intentUrl ?? appUrl)
    setHasTriedToOpenApp(true)
    const timer = setTimeout(() => openAppUrl(appUrl), RETRY_DELAY_MS)
    return () => clearTimeout(timer)
  }, [appUrl, intentUrl, arrival])

  const failed = arrival === 'error'
  return (
    <main className="bridge-page" data-testid="native-oauth-bridge-page">
      <div className="v-card bridge-card">
        <Eyebrow data-testid="native-oauth-bridge-brand">Velmora 304</Eyebrow>
        <h1 className="v-heading" data-testid="native-oauth-bridge-headline">
          {failed ? 'Sign-in returned an error' : 'Returning to Velmora 304…'}
        </h1>
        <p data-testid="native-oauth-bridge-subhead">
          {failed
            ? 'Tap the button below to return to the app.'
            : 'If the app does not open in a second, tap Return to Velmora 304.'}
        </p>
        {appUrl ? (
          <a
            className="v-button"
            data-tone="gold"
            href={appUrl}
            aria-label="Return to Velmora 304"
            data-testid="native-oauth-bridge-manual-return"
            onClick={() => logOAuthDiag('native.oauth.bridge_manual_return_clicked', { arrival })}
          >
            Return to Velmora 304
          </a>
        ) : (
          <p data-testid="native-oauth-bridge-fallback-note">
            This page is only used when signing in. Open the Velmora 304 app directly to continue.
          </p>
        )}
        <small data-testid="native-oauth-bridge-route-tag">
          Auth return bridge {hasTriedToOpenApp && '· launch attempted'}
        </small>
      </div>
    </main>
  )
}
