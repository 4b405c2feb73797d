import { useCallback, useEffect, useRef, useState } from 'react'
import { needsSignIn, type ProcedureError, type ProcedureFailure } from './procedure'
import { useAskAgain } from './useAskAgain'

/** What a screen knows of an answer that it has asked for. `value` of `loading` and `failed` is the last good answer, if any. */
export type CallState<T> =
  | { kind: 'idle' }
  | { kind: 'loading'; value?: T }
  | { kind: 'ready'; value: T }
  /** This build has no backend, or the backend does not offer this. */
  | { kind: 'unavailable' }
  /** `text` is for players, `error` is what the backend said. */
  | { kind: 'failed'; text: string; reason: ProcedureFailure; error: ProcedureError; value?: T }

type Answer<T> = { ok: true; value: T } | { ok: false; reason: ProcedureFailure; error: ProcedureError }

const FAILED_TEXTS: Partial<Record<ProcedureFailure, string>> = {
  'signed-out': 'Sign in to see this.',
  forbidden: 'Sign in to see this.',
  network: 'No connection. Check your network and try again.',
}

/** One text for each way in which a call fails; the backend's own words are for the console, not for players. */
export const callFailedText = (reason: ProcedureFailure): string =>
  FAILED_TEXTS[reason] ?? 'That did not work. Please try again.'

type Slot<T> = { key: string | null; state: CallState<T> }

/**
 * Asks the backend on behalf of a screen: once for each `key`, again on `reload`. Only the newest question counts.
 * The key names what is asked and for whom (a user id), so that nobody sees another person's answer, not even for one
 * frame; null asks nothing. With `everyMs` it asks again by itself, as long as the page is in sight; also after a refusal,
 * since a session that ran out is renewed.
 *
 *   const friends = useBackendCall(userId, () => fetchFriends(userId))
 *   if (friends.kind === 'failed') return <FailedState text={friends.text} onRetry={friends.reload} />
 */
export function useBackendCall<T>(
  key: string | null,
  ask: () => Promise<Answer<T>>,
  { everyMs }: { everyMs?: number } = {},
): CallState<T> & { reload(): void } {
  const [slot, setSlot] = useState<Slot<T>>({ key: null, state: { kind: 'idle' } })
  const [round, setRound] = useState(0)
  const isByItself = useRef(false)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the key stands for what `ask` would ask, each round asks anew
  useEffect(() => {
    if (key === null) return
    let isNewest = true
    const isQuiet = isByItself.current
    isByItself.current = false
    setSlot((slot) => {
      const known = slot.key === key ? slot.state : undefined
      // Nobody who was refused sees the page begin anew every minute.
      if (isQuiet && known?.kind === 'failed' && needsSignIn(known.reason)) return slot
      return { key, state: { kind: 'loading', value: known && knownOf(known) } }
    })
    void ask()
      .catch((thrown): Answer<T> => ({ ok: false, reason: 'refused', error: { message: String(thrown) } }))
      .then((answer) => {
        if (isNewest) setSlot((slot) => ({ key, state: stateOf(answer, knownOf(slot.state)) }))
      })
    return () => {
      isNewest = false
    }
  }, [key, round])

  const reload = useCallback(() => setRound((round) => round + 1), [])

  const { state } = slot
  useAskAgain(key !== null && state.kind === 'failed' && !needsSignIn(state.reason), reload)

  useEffect(() => {
    if (key === null || !everyMs) return
    const timer = setInterval(() => {
      if (document.hidden) return
      isByItself.current = true
      reload()
    }, everyMs)
    return () => clearInterval(timer)
  }, [key, everyMs, reload])

  if (key === null) return { kind: 'idle', reload }
  return { ...(slot.key === key ? slot.state : { kind: 'loading' }), reload }
}

const knownOf = <T>(state: CallState<T>): T | undefined => ('value' in state ? state.value : undefined)

function stateOf<T>(answer: Answer<T>, known: T | undefined): CallState<T> {
  if (answer.ok) return { kind: 'ready', value: answer.value }
  const { reason, error } = answer
  if (reason === 'missing' || reason === 'no-backend') return { kind: 'unavailable' }
  // Who may not ask any more may not keep the last answer either.
  return {
    kind: 'failed',
    reason,
    error,
    text: callFailedText(reason),
    value: needsSignIn(reason) ? undefined : known,
  }
}
