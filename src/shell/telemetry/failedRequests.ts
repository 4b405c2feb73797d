import { recordNetworkError } from './clientQuality'

/** Reports at most one failure per minute, because all requests fail while a server is down. */
const PAUSE_MS = 60_000

/** Failed telemetry requests are not reported, because each report could fail again. */
const isReport = (address: string) => address.includes('/client_quality_events')

/** Returns the path without the host, the query and any user ids. */
const endpointOf = (address: string) =>
  address.replace(/^https?:\/\/[^/]+|[?#].*$/gs, '').replace(/[\da-f-]{36}/gi, '<id>')

let quietUntilMs = 0

function noteFailure(address: string, status: number | string, startedAtMs: number): void {
  const now = performance.now()
  if (now < quietUntilMs || isReport(address)) return
  quietUntilMs = now + PAUSE_MS
  recordNetworkError(endpointOf(address), status, { latencyMs: now - startedAtMs })
}

/** Wraps `fetch` and reports requests that got no response or a server error (5xx). */
export const notingFailures =
  (ask: typeof fetch): typeof fetch =>
  async (input, init) => {
    const startedAtMs = performance.now()
    try {
      const answer = await ask(input, init)
      if (answer.status >= 500) noteFailure(String(input), answer.status, startedAtMs)
      return answer
    } catch (error) {
      // A request that its caller has aborted is not a failure.
      if (!init?.signal?.aborted) noteFailure(String(input), 'unanswered', startedAtMs)
      throw error
    }
  }
