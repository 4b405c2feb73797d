/*
 * Wraps a fake `fetch` with `withFailureRecording` and reads the resulting reports from the
 * telemetry buffer, where they stay because there is no client. The one-minute pause is kept in a
 * module variable that the telemetry reset does not clear, so it would carry over into a further
 * test here.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  initClientQualityTelemetry,
  peekClientQualityTelemetryForTesting,
  resetClientQualityTelemetryForTesting,
} from './clientQuality'
import { withFailureRecording } from './failedRequests'

const noted = () => peekClientQualityTelemetryForTesting()?.buffer.map((row) => row.error_message)

beforeEach(() => {
  vi.useFakeTimers()
  initClientQualityTelemetry({ appVersion: '1', resolveClient: () => null })
})
afterEach(() => {
  resetClientQualityTelemetryForTesting()
  vi.useRealTimers()
})

test('server errors are reported once a minute; client errors and failed reports are not reported', async () => {
  // Statuses in request order; null makes the request throw, as `fetch` does without a response.
  const answers = [400, 503, 500, null, null]
  const sendRequest = withFailureRecording(async () => {
    const status = answers.shift()
    if (!status) throw new TypeError('Failed to fetch')
    return new Response('', { status })
  })
  // 400 is no server error, 503 is reported, and 500 falls into the pause.
  for (let n = 0; n < 3; n += 1) await sendRequest('https://cards.test/rest/v1/rpc/wallet?of=ann')
  expect(noted()).toEqual(['/rest/v1/rpc/wallet → 503'])
  vi.advanceTimersByTime(60_000)
  // A failed telemetry request does not start a new pause, so the next failure is still reported.
  await expect(sendRequest('https://cards.test/rest/v1/client_quality_events')).rejects.toThrow('Failed')
  expect(noted()).toHaveLength(1)
  await expect(sendRequest('/storage/v1/photos/0b6f3c1e-5a77-4b6e-9a53-111111111111/a.webp')).rejects.toThrow('Failed')
  expect(noted()?.[1]).toBe('/storage/v1/photos/<id>/a.webp → unanswered')
})
