/*
 * Ties one seat object to the life of a component. The object is created on the first render and
 * started in a layout effect, and React reads its session and binding through a store
 * subscription.
 */
import { useEffect, useLayoutEffect, useState, useSyncExternalStore } from 'react'
import { useIdentity } from '../../accounts/session/playerIdentity'
import { useAuth } from '../../accounts/session/useAuth'
import type { GameSocket } from '../socket/useGameSocket'
import { createRoomSeat } from './roomSeat'
import { useOwnName } from './useOwnName'

/**
 * The player's seat at a table. Call this hook right after `useGameSocket`, in a component whose `key` is the room.
 */
export function useRoomSeat(
  { gameConnection }: Pick<GameSocket, 'gameConnection'>,
  roomId: string,
  requestPrefix: 'rebind' | 'gprm-rebind',
) {
  const [seat] = useState(() => createRoomSeat(gameConnection, roomId, requestPrefix))
  const { session, binding } = useSyncExternalStore(seat.subscribe, seat.state)
  // Layout effects run before the passive effect below, so at mount the seat has started before
  // `setPlayer` reaches it.
  useLayoutEffect(() => seat.start(), [seat])

  const { status } = useAuth()
  const { kind } = useIdentity()
  const name = useOwnName()
  useEffect(() => seat.setPlayer(status, { kind, name }), [seat, status, kind, name])

  const { storeSeat, forgetSeat, bindAgain } = seat
  return { session, binding, storeSeat, forgetSeat, bindAgain }
}
