import { useMemo } from 'react'
import type { SeatId } from '../../engine/rules/seats'
import type { HeadToHeadState } from '../../table/seats/headToHead'
import { useSeatHeadToHead } from '../roomStats/useSeatHeadToHead'

/** For each seat, how often the signed-in player and the player on that seat have recently beaten each other. */
export function useSeatRivalries(authUserId: string | null, roomId: string): ReadonlyMap<SeatId, HeadToHeadState> {
  const request = { authUserId, roomId }
  const P1 = useSeatHeadToHead({ ...request, seatId: 'P1' })
  const P2 = useSeatHeadToHead({ ...request, seatId: 'P2' })
  const P3 = useSeatHeadToHead({ ...request, seatId: 'P3' })
  const P4 = useSeatHeadToHead({ ...request, seatId: 'P4' })
  return useMemo(
    () =>
      new Map([
        ['P1', P1],
        ['P2', P2],
        ['P3', P3],
        ['P4', P4],
      ]),
    [P1, P2, P3, P4],
  )
}
