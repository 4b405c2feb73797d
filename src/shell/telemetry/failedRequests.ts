import { recordNetworkError } from './clientQuality'

/** Reports at most one failure per minute, because all requests fail while a server is down. */
const PAUSE_MS = 60_000

/** Failed telemetry requests are not reported, because each report could fail again. */
const isTelemetryRequest = (url: string) => url.includes('/client_quality_events')

/** Returns the path of a URL, with user ids replaced by `<id>`. */
const endpointOf = (url: string) => url.replace(/^https?:\/\/[^/]+|[?#].*$/gs, '').replace(/[\da-f-]{36}/gi, '<id>')

let mutedUntilMs = 0

function recordFailure(url: string, status: number | string, startedAtMs: number): void {
  const now = performance.now()
  if (now < mutedUntilMs || isTelemetryRequest(url)) return
  mutedUntilMs = now + PAUSE_MS
  recordNetworkError(endpointOf(url), status, { latencyMs: now - startedAtMs })
}

/** Wraps `fetch` and reports requests that got no response or a server error (5xx). */
export const withFailureRecording =
  (sendRequest: typeof fetch): typeof fetch =>
  async (input, init) => {
    const startedAtMs = performance.now()
    try {
      const response = await sendRequest(input, init)
      if (response.status >= 500) recordFailure(String(input), response.status, startedAtMs)
      return response
    } catch (error) {
      // A request that its caller has aborted is not a failure.
      if (!init?.signal?.aborted) recordFailure(String(input), 'unanswered', startedAtMs)
      throw error
    }
  }
