/*
 * Loads the results between the signed-in player and a seat, and keeps them as a state that the
 * table can show. The effect runs again when the user, room or seat changes, and its cleanup marks
 * the running request as outdated. Without a user or a room, no request is sent.
 */
import { useEffect, useRef, useState } from 'react'
import * as v from 'valibot'
import type { SeatId } from '../../engine/rules/seats'
import { callProcedure } from '../../shell/backend/procedure'
import type { HeadToHeadState } from '../../table/seats/headToHead'
import { numberColumn } from './numberColumn'

const resultsSchema = v.object({
  my_wins: v.optional(numberColumn),
  opponent_wins: v.optional(numberColumn),
  total: v.optional(numberColumn),
})

type SeatOfRoom = { authUserId: string | null; roomId: string; seatId: SeatId }

async function fetchHeadToHead(roomId: string, seatId: SeatId): Promise<HeadToHeadState> {
  const args = { p_room_id: roomId, p_seat_id: seatId }
  const result = await callProcedure('get_seat_head_to_head_v1', args, resultsSchema)
  // A failed request, a missing total and a total of 0 all give `empty`, so `ready` implies that
  // the total is not 0.
  if (!result.ok || !result.value.total) return { kind: 'empty' }
  const { my_wins: myWins = 0, opponent_wins: opponentWins = 0, total } = result.value
  return { kind: 'ready', myWins, opponentWins, total }
}

/** How often the signed-in player and the player on this seat have recently beaten each other. */
export function useSeatHeadToHead({ authUserId, roomId, seatId }: SeatOfRoom): HeadToHeadState {
  const [state, setState] = useState<HeadToHeadState>({ kind: 'idle' })
  const readyKey = useRef('')
  useEffect(() => {
    const key = [authUserId, roomId, seatId].join('::')
    if (!authUserId || !roomId) {
      setState({ kind: authUserId ? 'idle' : 'unauth' })
      readyKey.current = ''
      return
    }
    if (readyKey.current === key) return
    // Each run of the effect has its own flag. After the cleanup, a late response for the previous
    // seat can no longer change the state.
    let isCurrent = true
    setState({ kind: 'loading' })
    void fetchHeadToHead(roomId, seatId).then((result) => {
      if (!isCurrent) return
      readyKey.current = result.kind === 'ready' ? key : ''
      setState(result)
    })
    return () => {
      isCurrent = false
    }
  }, [authUserId, roomId, seatId])
  return state
}
