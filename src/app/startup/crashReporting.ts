import { scrubTelemetryText, withoutQueries } from '../../shell/telemetry/scrubText'

let started = false
let capture: ((error: Error) => void) | undefined

/** Whether crash reporting runs. Its client is fetched only when an address for the reports is set. */
export async function initCrashReporting(dsn: string | undefined): Promise<boolean> {
  if (started) return capture !== undefined
  if (!dsn) return false
  started = true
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
        for (const thrown of event.exception?.values ?? []) thrown.value = scrubTelemetryText(thrown.value)
        return event
      },
      beforeBreadcrumb: (crumb) => ({
        ...crumb,
        message: crumb.message && scrubTelemetryText(crumb.message),
        data: crumb.data && withoutQueries(crumb.data),
      }),
    })
    capture = (error) => {
      try {
        client.captureException(error)
      } catch {
        // a report that cannot be sent must not cause another error
      }
    }
    return true
  } catch (error) {
    console.warn('[observability] crash reporting failed to start', error)
    return false
  }
}

export function captureCrashException(error: Error) {
  capture?.(error)
}
