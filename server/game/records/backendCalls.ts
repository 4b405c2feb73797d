import { setTimeout as sleep } from 'node:timers/promises'
import * as v from 'valibot'
import type { GameServerBackend } from '../../backend/gameServerBackend'

/** A page waits 8 s for an answer. */
export const PATIENCE_MS = 3000
/** How long the result of a match may keep its players waiting. */
export const RESULT_PATIENCE_MS = 5000
/** Pauses between the attempts to store something. The last is short enough for players who wait for their reward. */
const PAUSES_MS = [1000, 2000, 5000, 10_000, 30_000]
const GIVEN_UP_AFTER_MS = 60 * 60_000

/** What every procedure for servers says. */
const Answer = v.object({
  ok: v.boolean(),
  reason: v.optional(v.string()),
  host_user_id: v.nullish(v.string(), null),
  over: v.optional(v.array(v.string()), []),
})

/** The game server's calls to the backend, until it stops. */
export type BackendCalls = {
  readonly backend: GameServerBackend | undefined
  /** What rooms are still telling the backend. */
  readonly waiting: Set<Promise<void>>
  isClosing: boolean
  /** Settles when the server begins to stop, so that nobody pauses any longer. */
  readonly closing: Promise<void>
  readonly beginClosing: () => void
}

export function createBackendCalls(backend: GameServerBackend | undefined): BackendCalls {
  let beginClosing = () => {}
  const closing = new Promise<void>((resolve) => {
    beginClosing = resolve
  })
  return { backend, waiting: new Set(), isClosing: false, closing, beginClosing }
}

export async function call({ backend }: BackendCalls, name: string, args: Record<string, unknown>) {
  return v.parse(Answer, await backend?.call(name, args))
}

/** Every one of these calls may come twice without harm. */
export async function repeat(calls: BackendCalls, name: string, args: Record<string, unknown>): Promise<void> {
  if (await untilAnswered(calls, () => call(calls, name, args))) return
  console.error(`game server: the backend has not heard of ${name}`, args.p_room_id ?? '')
}

/** A server that stops asks once more; null when nothing helped. */
export async function untilAnswered<Value>(calls: BackendCalls, ask: () => Promise<Value>): Promise<Value | null> {
  const startedAtMs = performance.now()
  for (let tries = 0; performance.now() - startedAtMs < GIVEN_UP_AFTER_MS; tries++) {
    const isLast = calls.isClosing
    const answer = await within(RESULT_PATIENCE_MS, ask()).catch(() => null)
    if (answer) return answer
    if (isLast) break
    const pause = PAUSES_MS[Math.min(tries, PAUSES_MS.length - 1)]
    await Promise.race([calls.closing, sleep(pause, undefined, { ref: false })])
  }
  return null
}

export function within<Value>(ms: number, work: Promise<Value>): Promise<Value> {
  let timer: NodeJS.Timeout
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('The backend does not answer')), ms)
  })
  return Promise.race([work, late]).finally(() => clearTimeout(timer))
}
