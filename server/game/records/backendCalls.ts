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
  /** Calls that keep failing, and that the log knows of. */
  readonly failing: Set<string>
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
  return { backend, waiting: new Set(), failing: new Set(), isClosing: false, closing, beginClosing }
}

export async function call({ backend }: BackendCalls, name: string, args: Record<string, unknown>) {
  return v.parse(Answer, await backend?.call(name, args))
}

/** Every one of these calls may come twice without harm. */
export async function repeat(calls: BackendCalls, name: string, args: Record<string, unknown>): Promise<void> {
  await untilAnswered(calls, name, () => call(calls, name, args)).catch((cause: unknown) =>
    console.error(`game server: the backend has not heard of ${name}. ${reasonOf(cause)}`, args.p_room_id ?? ''),
  )
}

/** A server that stops asks once more. Fails with the last cause when nothing helped. */
export async function untilAnswered<Value>(
  calls: BackendCalls,
  name: string,
  ask: () => Promise<Value>,
): Promise<Value> {
  const startedAtMs = performance.now()
  for (let tries = 0; ; tries++) {
    const isLast = calls.isClosing || performance.now() - startedAtMs > GIVEN_UP_AFTER_MS
    try {
      const answer = await within(RESULT_PATIENCE_MS, ask())
      calls.failing.delete(name)
      return answer
    } catch (cause) {
      if (isLast) throw cause
      if (tries > 0) noteFailing(calls, name, cause)
    }
    const pause = PAUSES_MS[Math.min(tries, PAUSES_MS.length - 1)]
    await Promise.race([calls.closing, sleep(pause, undefined, { ref: false })])
  }
}

/** Whoever runs the server may have to mend it, a wrong key for example, and players wait for their coins meanwhile. */
function noteFailing({ failing }: BackendCalls, name: string, cause: unknown): void {
  if (failing.has(name)) return
  failing.add(name)
  console.error(`game server: ${name} fails and is repeated; players may wait for their coins. ${reasonOf(cause)}`)
}

const reasonOf = (cause: unknown) => (cause instanceof Error ? cause.message : String(cause))

export function within<Value>(ms: number, work: Promise<Value>): Promise<Value> {
  let timer: NodeJS.Timeout
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('The backend does not answer')), ms)
  })
  return Promise.race([work, late]).finally(() => clearTimeout(timer))
}
