import { setTimeout as sleep } from 'node:timers/promises'
import * as v from 'valibot'
import type { GameServerBackend } from '../../backend/gameServerBackend'

/** The timeout of a call. It is shorter than the 8 seconds for which pages wait for a reply. */
export const TIMEOUT_MS = 3000
/** The longest time for which players wait until the result of a match is stored. */
export const RESULT_TIMEOUT_MS = 5000
/** The pauses between attempts. The longest one is acceptable for players who are waiting for their reward. */
const RETRY_DELAYS_MS = [1000, 2000, 5000, 10_000, 30_000]
/** The shortest time between two log entries about errors of the backend, in case it fails again and again. */
const ERROR_LOG_INTERVAL_MS = 60_000

/** The fields that all procedures for servers return. */
const ProcedureReply = v.object({
  ok: v.boolean(),
  reason: v.optional(v.string()),
  host_user_id: v.nullish(v.string(), null),
  over: v.optional(v.array(v.string()), []),
})

/** The state of the game server's calls to the backend. */
export type BackendCalls = {
  readonly backend: GameServerBackend | undefined
  /** The reports that the backend has not confirmed yet, from all rooms. `code` is the code of the room. */
  readonly unconfirmedReports: Set<{ name: string; code: string; work: Promise<void> }>
  /** The calls that have failed repeatedly and are still being retried. */
  readonly failingCalls: Set<symbol>
  /** The error messages that have been logged since the backend last worked. */
  readonly loggedErrors: Set<string>
  lastErrorLoggedAtMs: number
  isClosing: boolean
  /** Resolves when the server shuts down, which ends all pauses between attempts. */
  readonly closing: Promise<void>
  readonly beginClosing: () => void
}

export function createBackendCalls(backend: GameServerBackend | undefined): BackendCalls {
  let beginClosing = () => {}
  const closing = new Promise<void>((resolve) => {
    beginClosing = resolve
  })
  return {
    backend,
    unconfirmedReports: new Set(),
    failingCalls: new Set(),
    loggedErrors: new Set(),
    lastErrorLoggedAtMs: Number.NEGATIVE_INFINITY,
    isClosing: false,
    closing,
    beginClosing,
  }
}

export async function call({ backend }: BackendCalls, name: string, args: Record<string, unknown>) {
  return v.parse(ProcedureReply, await backend?.call(name, args))
}

/**
 * Calls a procedure until the backend responds, however long that takes. All procedures that are called in this way can
 * be repeated safely. Returns false if the server shuts down before.
 */
export async function callUntilConfirmed(
  calls: BackendCalls,
  name: string,
  args: Record<string, unknown>,
): Promise<boolean> {
  try {
    const { reason } = await retryUntilReply(calls, name, () => call(calls, name, args))
    if (reason === 'not_found')
      console.error(
        `game server: ${name} of room ${args.p_room_id} is given up, since the backend has no record of it. Perhaps an older backup was restored.`,
      )
    return true
  } catch {
    return false
  }
}

/** Repeats a call until the backend responds. During a shutdown there is only one more attempt, which can throw. */
export async function retryUntilReply<Value>(
  calls: BackendCalls,
  name: string,
  sendRequest: () => Promise<Value>,
): Promise<Value> {
  const id = Symbol(name)
  for (let attempt = 0; ; attempt++) {
    const isLast = calls.isClosing
    try {
      const result = await withTimeout(RESULT_TIMEOUT_MS, sendRequest())
      if (calls.failingCalls.delete(id) && calls.failingCalls.size === 0) logRecovery(calls)
      return result
    } catch (cause) {
      if (isLast) throw cause
      if (attempt > 0) {
        calls.failingCalls.add(id)
        logFailure(calls, name, cause)
      }
    }
    const pause = RETRY_DELAYS_MS[Math.min(attempt, RETRY_DELAYS_MS.length - 1)]
    await Promise.race([calls.closing, sleep(pause, undefined, { ref: false })])
  }
}

/**
 * Logs that the backend fails, because the operator may have to fix the cause, such as a wrong key, and players are
 * waiting for their coins. During an outage, the calls of all rooms fail for the same few reasons. Each is logged once.
 */
function logFailure(calls: BackendCalls, name: string, cause: unknown): void {
  const reason = reasonOf(cause)
  const nowMs = performance.now()
  if (calls.loggedErrors.has(reason) || nowMs - calls.lastErrorLoggedAtMs < ERROR_LOG_INTERVAL_MS) return
  calls.loggedErrors.add(reason)
  calls.lastErrorLoggedAtMs = nowMs
  console.error(
    `game server: the backend does not work. Players may wait for their coins until it does. ${name}: ${reason}`,
  )
}

function logRecovery({ loggedErrors }: BackendCalls): void {
  if (loggedErrors.size === 0) return
  loggedErrors.clear()
  console.log('game server: the backend works again, and nobody has to wait for coins any more.')
}

const reasonOf = (cause: unknown) => (cause instanceof Error ? cause.message : String(cause))

export function withTimeout<Value>(ms: number, work: Promise<Value>): Promise<Value> {
  let timer: NodeJS.Timeout
  const timeout = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('The backend does not answer')), ms)
  })
  return Promise.race([work, timeout]).finally(() => clearTimeout(timer))
}
