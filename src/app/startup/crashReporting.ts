import { hasConsent } from '../../shell/consent/consent'
import { scrubTelemetryText, withoutQueries } from '../../shell/telemetry/scrubText'

let isStarted = false
let sendCrashReport: ((error: Error) => void) | undefined

/** Starts crash reporting if a URL for the reports is configured. Returns whether it is running. */
export async function initCrashReporting(dsn: string | undefined): Promise<boolean> {
  if (isStarted) return sendCrashReport !== undefined
  if (!dsn) return false
  isStarted = true
  try {
    const client = await import('./crashClient')
    client.init({
      dsn,
      environment: 'production',
      release: 'velmora304@dev',
      tracesSampleRate: 0.1,
      replaysSessionSampleRate: 0,
      replaysOnErrorSampleRate: 0,
      dataCollection: { userInfo: false, cookies: false, httpHeaders: false, httpBodies: [], urlQueryParams: false },
      normalizeDepth: 5,
      ignoreErrors: ['ResizeObserver loop limit exceeded', 'Non-Error promise rejection captured'],
      beforeSend(event) {
        // The player may have withdrawn the consent in another tab.
        if (!hasConsent('analytics')) return null
        for (const thrown of event.exception?.values ?? []) thrown.value = scrubTelemetryText(thrown.value)
        return event
      },
      beforeBreadcrumb: (breadcrumb) => ({
        ...breadcrumb,
        message: breadcrumb.message && scrubTelemetryText(breadcrumb.message),
        data: breadcrumb.data && withoutQueries(breadcrumb.data),
      }),
    })
    sendCrashReport = (error) => {
      try {
        client.captureException(error)
      } catch {
        // An error while sending a report must not cause another report.
      }
    }
    return true
  } catch (error) {
    console.warn('[observability] crash reporting failed to start', error)
    return false
  }
}

export function captureCrashException(error: Error) {
  sendCrashReport?.(error)
}
