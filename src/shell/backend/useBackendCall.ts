import { useCallback, useEffect, useRef, useState } from 'react'
import { needsSignIn, type ProcedureError, type ProcedureFailure } from './procedure'
import { useRetryOnReconnect } from './useRetryOnReconnect'

/** State of a request. While loading and after an error, `value` is the last successful result, if there is one. */
export type CallState<T> =
  | { kind: 'idle' }
  | { kind: 'loading'; value?: T }
  | { kind: 'ready'; value: T }
  /** The build has no backend, or the backend does not have this feature. */
  | { kind: 'unavailable' }
  /** `text` is written for players, `error` is the backend's original error. */
  | { kind: 'failed'; text: string; reason: ProcedureFailure; error: ProcedureError; value?: T }

type CallResult<T> = { ok: true; value: T } | { ok: false; reason: ProcedureFailure; error: ProcedureError }

const FAILED_TEXTS: Partial<Record<ProcedureFailure, string>> = {
  'signed-out': 'Sign in to see this.',
  forbidden: 'Sign in to see this.',
  network: 'No connection. Check your network and try again.',
}

/** Returns an error text for players. */
export const callFailedText = (reason: ProcedureFailure): string =>
  FAILED_TEXTS[reason] ?? 'That did not work. Please try again.'

type KeyedState<T> = { key: string | null; state: CallState<T> }

/**
 * Sends a request for a component: once for each `key`, and again after `reload`. Only the latest request counts. The
 * key must contain the user id, so that one player never sees another player's data. No request is sent if the key is
 * null. With `everyMs` the request is repeated while the page is visible, even if it was refused, because the session
 * may have been renewed.
 *
 *   const friends = useBackendCall(userId, () => fetchFriends(userId))
 *   if (friends.kind === 'failed') return <FailedState text={friends.text} onRetry={friends.reload} />
 */
export function useBackendCall<T>(
  key: string | null,
  request: () => Promise<CallResult<T>>,
  { everyMs }: { everyMs?: number } = {},
): CallState<T> & { reload(): void } {
  const [slot, setSlot] = useState<KeyedState<T>>({ key: null, state: { kind: 'idle' } })
  const [reloadCount, setReloadCount] = useState(0)
  const isAutomatic = useRef(false)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the key identifies the request, and each reload repeats it
  useEffect(() => {
    if (key === null) return
    let isNewest = true
    const isAutomaticReload = isAutomatic.current
    isAutomatic.current = false
    setSlot((slot) => {
      const previousState = slot.key === key ? slot.state : undefined
      // If the last request was refused, an automatic repetition keeps showing the error instead of the loading state.
      if (isAutomaticReload && previousState?.kind === 'failed' && needsSignIn(previousState.reason)) return slot
      return { key, state: { kind: 'loading', value: previousState && lastValueOf(previousState) } }
    })
    void request()
      .catch((thrown): CallResult<T> => ({ ok: false, reason: 'refused', error: { message: String(thrown) } }))
      .then((result) => {
        if (isNewest) setSlot((slot) => ({ key, state: stateOf(result, lastValueOf(slot.state)) }))
      })
    return () => {
      isNewest = false
    }
  }, [key, reloadCount])

  const reload = useCallback(() => setReloadCount((count) => count + 1), [])

  const { state } = slot
  useRetryOnReconnect(key !== null && state.kind === 'failed' && !needsSignIn(state.reason), reload)

  useEffect(() => {
    if (key === null || !everyMs) return
    const timer = setInterval(() => {
      if (document.hidden) return
      isAutomatic.current = true
      reload()
    }, everyMs)
    return () => clearInterval(timer)
  }, [key, everyMs, reload])

  if (key === null) return { kind: 'idle', reload }
  return { ...(slot.key === key ? slot.state : { kind: 'loading' }), reload }
}

const lastValueOf = <T>(state: CallState<T>): T | undefined => ('value' in state ? state.value : undefined)

function stateOf<T>(result: CallResult<T>, previousValue: T | undefined): CallState<T> {
  if (result.ok) return { kind: 'ready', value: result.value }
  const { reason, error } = result
  if (reason === 'missing' || reason === 'no-backend') return { kind: 'unavailable' }
  // A player who has lost access must not see the last result any more.
  return {
    kind: 'failed',
    reason,
    error,
    text: callFailedText(reason),
    value: needsSignIn(reason) ? undefined : previousValue,
  }
}
