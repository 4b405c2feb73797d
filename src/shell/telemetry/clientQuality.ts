/*
 * Collects quality events in memory and sends them in batches to the `client_quality_events`
 * table. The `record…` functions each describe one kind of event; `record` completes it with
 * session, app and page data and puts it in the buffer. A flush follows when the batch is full or
 * the timer fires, and asks for the backend client only then. Everything hangs on one module-level
 * state, so events recorded before `initClientQualityTelemetry` are dropped. Errors in building or
 * sending go to `onError` instead of the calling code.
 */
import { describeError, errorStackSignature, scrubTelemetryMetadata, scrubTelemetryText } from './scrubText'

export type ClientQualityEvent = {
  session_id: string
  user_id: string | null
  event_kind: string
  error_signature: string | null
  error_message: string | null
  latency_ms: number | null
  app_version: string
  platform: string
  url_path: string | null
  metadata: Record<string, unknown>
}

/** The part of the backend client that telemetry uses. */
export type QualityClient = {
  from(table: 'client_quality_events'): { insert(rows: ClientQualityEvent[]): PromiseLike<unknown> }
}

type TelemetryOptions = {
  sessionId?: string
  /** Returns the user id for events that are recorded without one. */
  resolveUserId?: () => string | null
  appVersion: string
  platform?: string
  resolveClient: () => QualityClient | null | undefined
  onError?: (error: unknown) => void
}

/**
 * The options with their defaults filled in. Only `onError` may still be undefined.
 */
type TelemetryState = Omit<Required<TelemetryOptions>, 'onError'> & {
  onError: TelemetryOptions['onError']
  /**
   * Reading of `performance.now()` at initialisation, from which `recordColdStart` measures if it
   * is given no latency.
   */
  bootMs: number
  coldStartRecorded: boolean
  buffer: ClientQualityEvent[]
  /**
   * Set while a delayed flush is pending. `record` starts a new timer only if this is undefined.
   */
  flushTimer: ReturnType<typeof setTimeout> | undefined
}

type Measurement = { userId?: string; latencyMs?: number }

const BATCH_ROWS = 32
const FLUSH_DELAY_MS = 5000
const MAX_PATH_LENGTH = 512

let state: TelemetryState | undefined

/**
 * A missing, NaN or infinite latency becomes null and a negative one 0; 12.6 becomes 13.
 */
const roundedLatency = (ms?: number) => (Number.isFinite(ms) ? Math.max(0, Math.round(Number(ms))) : null)

function createSessionId(): string {
  try {
    return crypto.randomUUID()
  } catch {
    // `randomUUID` exists only on pages with HTTPS.
    const digits = Array.from({ length: 32 }, () => Math.floor(Math.random() * 16).toString(16)).join('')
    // Groups the first 20 digits as 8-4-4-4 and leaves the last 12 as they are, which gives the
    // usual UUID layout.
    return digits.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-')
  }
}

export function initClientQualityTelemetry(options: TelemetryOptions) {
  // Only the first call has an effect. Later calls and their options are ignored until the state
  // is reset.
  state ??= {
    sessionId: options.sessionId ?? createSessionId(),
    resolveUserId: options.resolveUserId ?? (() => null),
    appVersion: options.appVersion,
    platform: options.platform ?? 'web',
    resolveClient: options.resolveClient,
    onError: options.onError,
    bootMs: performance.now(),
    coldStartRecorded: false,
    buffer: [],
    flushTimer: undefined,
  }
}

/** Adds an event to the current batch. A full batch is sent at once, others after a few seconds. */
function record(
  build: (telemetry: TelemetryState) => Pick<ClientQualityEvent, 'event_kind'> & Partial<ClientQualityEvent>,
) {
  const telemetry = state
  if (!telemetry) return
  try {
    const event = build(telemetry)
    // The defaults stand before the event's own fields, which override them. `user_id` comes last,
    // because the event carries an undefined one when the caller gave no user.
    telemetry.buffer.push({
      session_id: telemetry.sessionId,
      error_signature: null,
      error_message: null,
      latency_ms: null,
      app_version: telemetry.appVersion,
      platform: telemetry.platform,
      url_path: typeof window === 'undefined' ? null : window.location.pathname.slice(0, MAX_PATH_LENGTH),
      metadata: {},
      ...event,
      user_id: event.user_id ?? telemetry.resolveUserId(),
    })
    // The first event in an empty buffer starts the timer and later ones do not restart it, so
    // steady events cannot postpone sending. Events at 0 s and 4 s both leave at 5 s.
    if (telemetry.buffer.length >= BATCH_ROWS) void flushClientQualityTelemetry()
    else telemetry.flushTimer ??= setTimeout(flushClientQualityTelemetry, FLUSH_DELAY_MS)
  } catch (error) {
    report(telemetry, error)
  }
}

function report(telemetry: TelemetryState, error: unknown) {
  try {
    telemetry.onError?.(error)
  } catch {
    // Errors thrown by the error handler itself are ignored.
  }
}

/** Records how long the page took to start. Without `latencyMs`, this is the time since telemetry was initialised. */
export function recordColdStart({ userId, latencyMs }: Measurement = {}) {
  // A call before initialisation does not set the flag, so a later call can still record the
  // start.
  if (!state || state.coldStartRecorded) return
  state.coldStartRecorded = true
  record((telemetry) => ({
    event_kind: 'cold_start',
    user_id: userId,
    latency_ms: roundedLatency(latencyMs ?? performance.now() - telemetry.bootMs),
  }))
}

export function recordWsDrop(reason: string, { userId, latencyMs }: Measurement = {}) {
  record(() => ({
    event_kind: 'ws_drop',
    user_id: userId,
    error_message: scrubTelemetryText(reason),
    latency_ms: roundedLatency(latencyMs),
  }))
}

/**
 * `status` can also be a word for a request without a response: "unanswered" gives the signature
 * `http_unanswered`, as 503 gives `http_503`.
 */
export function recordNetworkError(endpoint: string, status: number | string, { userId, latencyMs }: Measurement = {}) {
  record(() => ({
    event_kind: 'network_error',
    user_id: userId,
    error_signature: `http_${status}`,
    error_message: scrubTelemetryText(`${endpoint} → ${status}`),
    latency_ms: roundedLatency(latencyMs),
  }))
}

/**
 * Accepts any thrown value. Only an `Error` with a stack gets a signature; for others it is null.
 * The stack itself is not sent, just its hash, and the message and context are scrubbed first.
 */
export function recordClientError(
  error: unknown,
  { userId, kind, context }: { userId?: string; kind?: string; context?: Record<string, unknown> } = {},
) {
  record(() => ({
    event_kind: kind ?? 'uncaught_error',
    user_id: userId,
    error_signature: errorStackSignature(error),
    error_message: scrubTelemetryText(describeError(error)),
    metadata: scrubTelemetryMetadata(context ?? {}),
  }))
}

/**
 * Asked again at each flush, so a backend that becomes available later is used. A resolver that
 * throws counts as no client.
 */
function clientOf(telemetry: TelemetryState) {
  try {
    return telemetry.resolveClient()
  } catch (error) {
    report(telemetry, error)
    return undefined
  }
}

/**
 * Sends the oldest events, up to one batch. Without a backend client, it keeps these events for later and discards all
 * newer ones.
 */
export async function flushClientQualityTelemetry(): Promise<void> {
  const telemetry = state
  if (!telemetry) return
  // The timer is cleared for flushes that come before it fires. Without resetting the field,
  // `record` would never schedule another flush.
  clearTimeout(telemetry.flushTimer)
  telemetry.flushTimer = undefined
  if (telemetry.buffer.length === 0) return
  const client = clientOf(telemetry)
  if (!client) {
    // Keeps the buffer from growing while there is no backend. No new timer is started here; the
    // next recorded event or a direct call tries again.
    telemetry.buffer.length = Math.min(telemetry.buffer.length, BATCH_ROWS)
    return
  }
  try {
    // `splice` takes the rows out before the request is awaited, so a flush during the request
    // cannot send them twice. Rows of a rejected request are not put back.
    await client.from('client_quality_events').insert(telemetry.buffer.splice(0, BATCH_ROWS))
  } catch (error) {
    report(telemetry, error)
  }
}

/**
 * Returns the live state, not a copy, or undefined before initialisation.
 */
export const peekClientQualityTelemetryForTesting = () => state

export function resetClientQualityTelemetryForTesting() {
  // A timer left running would flush the state of the next initialisation too early.
  clearTimeout(state?.flushTimer)
  state = undefined
}
