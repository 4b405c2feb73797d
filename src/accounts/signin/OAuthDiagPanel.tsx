/*
 * Shows the recorded events of a provider sign-in together with the latest result of the session
 * exchange. The two come by different ways: the events from a shared log outside React, the result
 * from a window event that is kept in local state. A result sent while the panel is not mounted is
 * therefore not shown, whereas logged events are.
 */
import { useEffect, useState, useSyncExternalStore } from 'react'
import { Button } from '../../shell/controls/Button'
import { copyText } from '../../shell/device/copyText'
import { useTimedFlag } from '../../shell/hooks/useTimedFlag'
import { clearOAuthDiag, getOAuthDiagEvents, OAUTH_DIAG_MAX_EVENTS, subscribeOAuthDiag } from '../oauth/oauthDiagLog'
import { formatOAuthDiagReport, hasDetails } from '../oauth/oauthDiagReport'
import './OAuthDiagPanel.css'

const STATUS_TEXTS: Record<string, string> = {
  exchange_success: 'OAuth: session exchange success',
  exchange_error: 'OAuth: session exchange failed',
}

/** Log of a provider sign-in for developers and testers, which can be copied. */
export function OAuthDiagPanel() {
  // `getOAuthDiagEvents` has to return the same array until the log changes, because React
  // compares snapshots by identity and would otherwise render without end.
  const events = useSyncExternalStore(subscribeOAuthDiag, getOAuthDiagEvents)
  const [status, setStatus] = useState<string | null>(null)
  const [copied, showCopied] = useTimedFlag(2000)

  useEffect(() => {
    const onStatus = (event: Event) => {
      // A window event can carry anything, so `detail` is treated as unknown. A plain `Event`
      // gives an empty object here and ends as "OAuth: unknown status".
      const detail: unknown = event instanceof CustomEvent ? event.detail : undefined
      const { status, reason } = (detail ?? {}) as { status?: unknown; reason?: unknown }
      const subtitle = STATUS_TEXTS[String(status)] ?? 'OAuth: unknown status'
      // A status of "exchange_error" with the reason "expired" becomes "OAuth: session exchange
      // failed — expired". Longer reasons are cut after 120 characters, and reasons that are not
      // strings are left out.
      setStatus(typeof reason === 'string' ? `${subtitle} — ${reason.slice(0, 120)}` : subtitle)
    }
    window.addEventListener('velmora304:oauth-status', onStatus)
    return () => window.removeEventListener('velmora304:oauth-status', onStatus)
  }, [])

  // Times in the list count from the first event: events at 1000 and 1250 are shown as +0ms and
  // +250ms. `events[0]!` is valid because the list is drawn only if there are events.
  return (
    <section className="oauth-diag" data-testid="signin-oauth-diag" role="status">
      <strong>
        OAuth diagnostic ({events.length}/{OAUTH_DIAG_MAX_EVENTS} events)
      </strong>
      {status && <div data-testid="signin-oauth-diag-status">{status}</div>}
      {events.length === 0 ? (
        <div>(no events yet — tap Continue with Google/Facebook)</div>
      ) : (
        <ol data-testid="signin-oauth-diag-events">
          {events.map(({ name, t, info }, index) => (
            <li key={index} title={new Date(t).toISOString()}>
              {`+${t - events[0]!.t}ms ${name}${hasDetails(info) ? `  ${JSON.stringify(info)}` : ''}`}
            </li>
          ))}
        </ol>
      )}
      <div className="oauth-diag-ways">
        <Button
          size="small"
          data-testid="signin-oauth-diag-copy"
          onClick={async () => {
            if (await copyText(formatOAuthDiagReport())) showCopied()
          }}
        >
          {copied ? 'Copied!' : 'Copy OAuth debug info'}
        </Button>
        <Button
          size="small"
          data-testid="signin-oauth-diag-clear"
          onClick={() => {
            clearOAuthDiag()
            // The result is not part of the log, so clearing the log alone would leave it on the
            // screen.
            setStatus(null)
          }}
        >
          Clear
        </Button>
      </div>
    </section>
  )
}
