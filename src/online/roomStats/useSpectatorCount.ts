/*
 * Asks the server for the number of spectators of a room, at once and then at a fixed interval,
 * and turns the different shapes of the answer into one whole number. Changing the user or the
 * room ends the polling and drops responses still under way.
 */
import { useEffect, useState } from 'react'
import * as v from 'valibot'
import { callProcedure } from '../../shell/backend/procedure'
import { numberColumn } from './numberColumn'

const POLL_MS = 5000

export type SpectatorCountState =
  { readonly kind: 'idle' | 'unauth' | 'loading' } | { readonly kind: 'ready'; readonly count: number }

const firstRow = v.pipe(
  v.array(v.object({ count: v.optional(numberColumn) })),
  v.transform(([row]) => row?.count ?? 0),
)
/**
 * `numberColumn` accepts every value, so `firstRow` has to be tried first. Otherwise `[{ count: 4
 * }]` would be read as 0.
 */
const countSchema = v.pipe(
  v.union([firstRow, numberColumn]),
  v.transform((count) => Math.max(0, Math.floor(count))),
)

/**
 * Returns the number of spectators, polled every few seconds while the page is visible. A failed request keeps the last
 * count.
 */
export function useSpectatorCount({ authUserId, roomId }: { authUserId: string | null; roomId: string }) {
  const [state, setState] = useState<SpectatorCountState>({ kind: 'idle' })
  useEffect(() => {
    if (!authUserId || !roomId) {
      setState({ kind: authUserId ? 'idle' : 'unauth' })
      return
    }
    let isCurrent = true
    setState((state) => (state.kind === 'ready' ? state : { kind: 'loading' }))
    const send = async () => {
      const result = await callProcedure('get_spectator_count_v1', { p_room_id: roomId }, countSchema, {
        resultShape: 'whole',
      })
      if (!isCurrent || !result.ok) return
      const { value: count } = result
      // Returning the same object for an unchanged count spares the component a new render.
      setState((state) => (state.kind === 'ready' && state.count === count ? state : { kind: 'ready', count }))
    }
    void send()
    // While the page is hidden the timer keeps running but sends nothing, so the count is
    // refreshed at the next tick after the page is shown.
    const polling = setInterval(() => document.hidden || void send(), POLL_MS)
    return () => {
      isCurrent = false
      clearInterval(polling)
    }
  }, [authUserId, roomId])
  return state
}
