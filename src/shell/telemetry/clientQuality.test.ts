/*
 * Runs the telemetry batching and the scrubbing of its texts against a fake backend and fake
 * timers. Each test starts telemetry itself, records events, and then looks either at the rows
 * passed to `insert` or at those still in the buffer. The module keeps one shared state, so it is
 * reset after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  flushClientQualityTelemetry,
  initClientQualityTelemetry,
  peekClientQualityTelemetryForTesting,
  recordClientError,
  recordColdStart,
  recordNetworkError,
  recordWsDrop,
  resetClientQualityTelemetryForTesting,
} from './clientQuality'
import { errorStackSignature, scrubTelemetryText } from './scrubText'

/**
 * Stands for the table's insert call. The rows of each request are in `insert.mock.calls`.
 */
const insert = vi.fn(async (_rows: Record<string, unknown>[]) => ({}))
const start = (backend = true) =>
  initClientQualityTelemetry({
    sessionId: 's',
    appVersion: '0.1.6',
    resolveClient: () => (backend ? ({ from: () => ({ insert }) } as never) : null),
  })
const bufferedReports = () => peekClientQualityTelemetryForTesting()?.buffer ?? []

beforeEach(() => vi.useFakeTimers())
// The reset comes first, while the fake timers are still installed, because it clears a timer that
// was created with them.
afterEach(() => {
  resetClientQualityTelemetryForTesting()
  insert.mockClear()
  vi.useRealTimers()
})

test('events are sent in one request after five seconds; a full batch is sent at once', () => {
  // Ignored, because telemetry has not been initialised yet. The second cold start below is
  // dropped as well.
  recordWsDrop('too early')
  start()
  recordColdStart()
  recordColdStart()
  vi.advanceTimersByTime(4000)
  // Joins the waiting batch without extending the delay, so both events leave 5000 ms after the
  // first one.
  recordWsDrop('ws_onerror')
  expect(insert).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1000)
  expect(insert.mock.calls.map(([rows]) => rows.map((row) => row.event_kind))).toEqual([['cold_start', 'ws_drop']])
  // The 32nd event fills the batch and sends it without the clock moving.
  for (let i = 0; i < 32; i++) recordWsDrop('ws_onerror')
  expect(insert.mock.calls[1]?.[0]).toHaveLength(32)
})

test('without a backend the oldest events are kept, and sent once there is one', async () => {
  // `resolveClient` reads this variable at each flush, so changing it later makes the backend
  // appear.
  let backend = false
  initClientQualityTelemetry({
    appVersion: '0.1.6',
    resolveClient: () => (backend ? ({ from: () => ({ insert }) } as never) : null),
  })
  // From the 32nd event on, each one triggers a flush that finds no client and cuts the buffer
  // back to 32. Drops 32 to 39 are therefore lost.
  for (let i = 0; i < 40; i++) recordWsDrop(`drop ${i}`)
  await flushClientQualityTelemetry()
  expect(bufferedReports().map((row) => row.error_message)).toEqual(Array.from({ length: 32 }, (_, i) => `drop ${i}`))
  backend = true
  await flushClientQualityTelemetry()
  expect(insert.mock.calls[0]?.[0]).toHaveLength(32)
  expect(bufferedReports()).toHaveLength(0)
})

test('an error is reported without private data in its message and context', () => {
  start()
  // `hand` and `score` are removed by field name, while the token is recognised by its form. The
  // note of 300 characters is cut to 256 plus an ellipsis.
  recordClientError('mail me: a.b+c@d-e.lk', {
    context: { hand: ['J♠'], score: 3, token: 'eyJab.cd.ef', note: 'n'.repeat(300), round: 2 },
  })
  recordNetworkError('/x', 503)
  expect(bufferedReports()[0]).toMatchObject({
    event_kind: 'uncaught_error',
    error_signature: null,
    error_message: 'mail me: <email>',
    metadata: { token: '<token>', note: `${'n'.repeat(256)}…`, round: 2 },
  })
  expect(bufferedReports()[0]?.metadata).not.toHaveProperty('hand')
  expect(bufferedReports()[1]).toMatchObject({ error_signature: 'http_503', error_message: '/x → 503' })
})

test.each([
  ['Authorization: Bearer  abc.def rest', 'Authorization: Bearer  <token> rest'],
  ['got eyJhbGci.eyJz-dWI.s1g_n!', 'got <token>!'],
  ['x'.repeat(1200), 'x'.repeat(1000)],
])('%s', (text, scrubbed) => {
  expect(scrubTelemetryText(text)).toBe(scrubbed)
})

test('errors with the same top stack frames have the same signature', () => {
  const error = new Error('a')
  error.stack = 'abc'
  // The hash of "abc" is 193485963, or b885c8b in hexadecimal, padded to eight digits.
  expect(errorStackSignature(error)).toBe('0b885c8b')
  // The two stacks differ only in their fifth line, and the signature covers the first four.
  const signed = ['1\n2\n3\n4\n5', '1\n2\n3\n4\n6'].map((stack) =>
    errorStackSignature(Object.assign(new Error(), { stack })),
  )
  expect(signed[0]).toBe(signed[1])
})

test('values that cannot be serialised are reported, too', () => {
  start()
  const circle: Record<string, unknown> = {}
  // `JSON.stringify` throws on an object that contains itself.
  circle.self = circle
  for (const error of [circle, undefined, { code: 1 }]) recordClientError(error)
  expect(bufferedReports().map((row) => row.error_message)).toEqual(['unserialisable error', 'unknown', '{"code":1}'])
})
