import { useEffect } from 'react'
import { useLocation, useNavigate } from 'react-router'
import type { SeatId } from '../../engine/rules/seats'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomRequest } from '../../engine/wire/roomRequests'
import { currentProduct } from '../../shell/product/product'
import { readHostWishes } from '../room/hostWishes'
import { goToLiveTable, useWayOut } from '../room/tableHistory'
import { useHeldTable } from '../room/useHeldTable'
import { useRoomSeat } from '../room/useRoomSeat'
import { useSeatFiller } from '../room/useSeatFiller'
import { useGameSocket } from '../socket/useGameSocket'
import { useSteadyConnection } from '../socket/useSteadyConnection'
import { isMatchRunning, lobbyOf, takesNobody } from './lobby'
import { isDeadEnd, roomBannerFor } from './roomBanner'
import { useDeed } from './useDeed'
import { useFreshJoin } from './useFreshJoin'
import { useTableWatch } from './useTableWatch'

/** Time to read that the match begins, while the seat is not bound yet. */
const MOVE_ON_MS = 800

export type WaitingRoom = ReturnType<typeof useWaitingRoom>

/** A table before its match: who sits where, and all that one can do about it. */
export function useWaitingRoom(roomId: string) {
  const navigate = useNavigate()
  const { state } = useLocation()
  const wayOut = useWayOut()
  const socket = useGameSocket({ autoConnect: true })
  const { session, binding, keep, leave: forgetSeat, bindAgain } = useRoomSeat(socket, roomId, 'rebind')
  useSteadyConnection(socket)
  const ending = useTableWatch(socket, roomId)
  const join = useFreshJoin(socket, roomId, keep)
  const { isConnected, connection, lastPublicSnapshot: table } = socket
  const lobby = lobbyOf(table, session?.playerId ?? null)

  const seating = useDeed<RoomRequest<'SELECT_SEAT'>>(socket)
  const readiness = useDeed<RoomRequest<'SET_READY'>>(socket)
  const starting = useDeed<RoomRequest<'START_MATCH' | 'START_MATCH_WITH_BOTS'>>(socket)
  const leaving = useDeed<RoomRequest<'LEAVE_ROOM'>>(socket)

  function startWithBots() {
    if (!session || !lobby.isHost || !lobby.isOpen) return
    const { playerId } = session
    starting.act({ type: 'START_MATCH_WITH_BOTS', requestId: newRequestId('startbots'), roomId, playerId })
  }
  const { fillsSeats } = readHostWishes(roomId)
  const isElsewhere = binding.kind === 'elsewhere'
  const fillsInSeconds = useSeatFiller(table, lobby.isHost && !isElsewhere, startWithBots)

  function giveUpSeat() {
    forgetSeat()
    wayOut(currentProduct().routes.privateTable)
  }

  const isMovingOn = session !== null && !isElsewhere && table !== null && isMatchRunning(table) && !leaving.pending
  const isBound = binding.kind === 'bound'
  useEffect(() => {
    if (!isMovingOn) return
    const timer = setTimeout(() => goToLiveTable(navigate, roomId, state), isBound ? 0 : MOVE_ON_MS)
    return () => clearTimeout(timer)
  }, [isMovingOn, isBound, roomId, state, navigate])

  // An account may sit here on another device.
  const mayHoldSeat = binding.kind === 'none' && join.isSignedIn && table !== null && takesNobody(table)
  const held = useHeldTable(socket, mayHoldSeat ? { roomId } : null)
  const banner = roomBannerFor({ binding, join, held: held.kind, table, ending })

  return {
    roomId,
    code: (table?.roomId ?? roomId).toUpperCase(),
    connection,
    isConnected,
    hasSeat: session !== null,
    isElsewhere,
    lobby,
    join,
    bindAgain,
    banner,
    isGone: isDeadEnd(banner),
    errors: { seat: seating.error, ready: readiness.error, start: starting.error, leave: leaving.error },
    pending: {
      seat: seating.pending?.targetSeatId ?? null,
      ready: readiness.pending !== null,
      start: starting.pending?.type ?? null,
      leave: leaving.pending !== null,
    },
    fillsInSeconds,
    /** Computer players will take the free seats, once everybody here is ready. */
    fillsLater: lobby.isOpen && lobby.freeCount > 0 && (lobby.isHost ? fillsSeats : table?.fillsSeats === true),
    startWithBots,

    sitAt(targetSeatId: SeatId) {
      if (!session || !lobby.isOpen || targetSeatId === session.playerId) return
      if (lobby.players.some(({ playerId }) => playerId === targetSeatId)) {
        seating.setError('That seat was just taken. Please choose another seat.')
        return
      }
      seating.act({ type: 'SELECT_SEAT', requestId: newRequestId('seat'), roomId, targetSeatId }, (reply) => {
        const { reconnectToken, reconnectTokenExpiresAt = session.reconnectTokenExpiresAt } = reply
        if (reconnectToken) keep({ ...session, playerId: targetSeatId, reconnectToken, reconnectTokenExpiresAt })
      })
    },
    toggleReady() {
      if (!session) return
      const { playerId } = session
      readiness.act({
        type: 'SET_READY',
        requestId: newRequestId('ready'),
        roomId,
        playerId,
        ready: !lobby.isReady,
        ...(fillsSeats && { fillsSeats }),
      })
    },
    start() {
      if (!session || !lobby.canStart) return
      const { playerId } = session
      starting.act({ type: 'START_MATCH', requestId: newRequestId('start'), roomId, playerId })
    },
    leave() {
      if (!session || !isConnected) giveUpSeat()
      else {
        const { playerId } = session
        leaving.act({ type: 'LEAVE_ROOM', requestId: newRequestId('leave'), roomId, playerId }, giveUpSeat)
      }
    },
  }
}
