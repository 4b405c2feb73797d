import { recordNetworkError } from './clientQuality'

/** While a server is in trouble every request of a page fails: one a minute tells as much. */
const PAUSE_MS = 60_000

/** Reports that got lost are no news: each would bring forth the next one. */
const isReport = (address: string) => address.includes('/client_quality_events')

/** Names the place alone, without what was asked for and whose it is. */
const endpointOf = (address: string) =>
  address.replace(/^https?:\/\/[^/]+|[?#].*$/gs, '').replace(/[\da-f-]{36}/gi, '<id>')

let quietUntilMs = 0

function noteFailure(address: string, status: number | string, startedAtMs: number): void {
  const now = performance.now()
  if (now < quietUntilMs || isReport(address)) return
  quietUntilMs = now + PAUSE_MS
  recordNetworkError(endpointOf(address), status, { latencyMs: now - startedAtMs })
}

/** The same `fetch`; operators hear of requests that got no answer, or one from a server in trouble. */
export const notingFailures =
  (ask: typeof fetch): typeof fetch =>
  async (input, init) => {
    const startedAtMs = performance.now()
    try {
      const answer = await ask(input, init)
      if (answer.status >= 500) noteFailure(String(input), answer.status, startedAtMs)
      return answer
    } catch (error) {
      // Whoever asked may want to hear no more.
      if (!init?.signal?.aborted) noteFailure(String(input), 'unanswered', startedAtMs)
      throw error
    }
  }
