import { useEffect, useRef } from 'react'
import { usePageVisible } from '../../shell/hooks/usePageVisible'
import type { SeatBinding } from '../room/roomSeat'
import type { GameSocket } from '../socket/useGameSocket'

type Options = {
  socket: Pick<GameSocket, 'setPaused'>
  binding: SeatBinding
  /** True if the seat stays reserved, as for ready players and for the host, who may be inviting friends. */
  isReserved: boolean
  /** True if this player could join the room now. */
  canJoin: boolean
  join: () => void
}

/** Lets others have the seat of a player who does not see the waiting room, and gives it back on return. */
export function useSeatDuringAbsence({ socket, binding, isReserved, canJoin, join }: Options): void {
  const { setPaused } = socket
  const isPageVisible = usePageVisible()
  // The player may have moved from a messenger to another browser and joined a second time. Without a connection, the
  // server gives the seat to the next player who needs one.
  const isSeatOffered = !isPageVisible && binding.kind === 'bound' && !isReserved
  useEffect(() => setPaused(isSeatOffered), [setPaused, isSeatOffered])

  // After a long absence, the server frees the seat in any case.
  const isSeatLost = binding.kind === 'refused' && binding.reason === 'tokenExpired'
  const latestJoin = useRef(join)
  latestJoin.current = join
  useEffect(() => {
    if (isSeatLost && canJoin) latestJoin.current()
  }, [isSeatLost, canJoin])
}
