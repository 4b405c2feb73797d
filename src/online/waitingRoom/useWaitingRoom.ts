/*
 * Combines the socket, the stored seat, the polled table and the host's preferences into the state
 * of one waiting room. The seat binding and the newer table snapshot feed the join form, the lobby
 * state, the banner and the seat actions, which all work on the same socket. Effects then offer or
 * regain the seat around an absence, fill free seats for the host, and open the live table once
 * the match runs.
 */
import { useEffect, useRef } from 'react'
import { useLocation, useNavigate } from 'react-router'
import type { SeatId } from '../../engine/rules/seats'
import { currentProduct } from '../../shell/product/product'
import { giveUpSeat } from '../room/giveUpSeat'
import { readHostPreferences } from '../room/hostPreferences'
import { isMatchRunning } from '../room/isMatchRunning'
import { useLastPrivateRoom } from '../room/privateRoomSession'
import type { SeatBinding } from '../room/roomSeat'
import { goToLiveTable, useLeaveTableOnce } from '../room/tableHistory'
import { reservedTableOf, useReservedSeat } from '../room/useReservedSeat'
import { useRoomSeat } from '../room/useRoomSeat'
import { useSeatFiller } from '../room/useSeatFiller'
import { newerSnapshot, useTablePoll } from '../room/useTablePoll'
import { useAutoReconnect } from '../socket/useAutoReconnect'
import { useGameSocket } from '../socket/useGameSocket'
import { deriveWaitingRoomState, isClosedToNewPlayers } from './lobby'
import { isDeadEnd, roomBannerFor } from './roomBanner'
import { waitingRoomPath } from './tablePaths'
import { useJoinForm } from './useJoinForm'
import { useRoomActions } from './useRoomActions'
import { useSeatDuringAbsence } from './useSeatDuringAbsence'

/** The delay before the table opens if the match has started but the server has not confirmed the seat yet. */
const REDIRECT_MS = 800

export type WaitingRoom = ReturnType<typeof useWaitingRoom>

/** The state and the actions of a private table before its match. */
export function useWaitingRoom(roomId: string) {
  const navigate = useNavigate()
  const { state } = useLocation()
  const socket = useGameSocket({ autoConnect: true, roomId })
  const { session, binding: seatBinding, storeSeat, bindAgain } = useRoomSeat(socket, roomId, 'rebind')
  useAutoReconnect(socket)
  const storedSeat = useLastPrivateRoom()
  // Only a seat at a different table is looked up here. A stored seat for this room is passed as
  // `null`, because `useRoomSeat` already deals with this room.
  const otherTable = useReservedSeat(socket, storedSeat?.roomId === roomId ? null : storedSeat)
  // The seat at this table is lost, and the player has joined the other one in another tab.
  const hasMoved = seatBinding.kind === 'refused' && (otherTable.kind === 'waiting' || otherTable.kind === 'playing')
  // Replacing the refused binding with `none` makes the code below treat the player as one without
  // a seat, so the poll also starts to check for one.
  const binding: SeatBinding = hasMoved ? { kind: 'none', hasMoved } : seatBinding
  const hasSeat = binding.kind !== 'none'
  // A player without a stored seat may still have one at this table, for example on another device.
  const report = useTablePoll(socket, { roomId, checksSeat: !hasSeat, isPublic: true })
  const { ending } = report
  const table = newerSnapshot(socket.lastPublicSnapshot, report.table)
  const lastSeat = useRef<SeatId>(undefined)
  // Keeps the last known seat after the session has gone, so that the join form still receives it.
  lastSeat.current = session?.playerId ?? lastSeat.current
  const join = useJoinForm({
    socket,
    roomId,
    table,
    reportedTable: otherTable,
    lastSeat: lastSeat.current,
    onSeated: storeSeat,
    // Replacing the history entry keeps the back button from returning to this room.
    onReturn: (ownRoomId) => void navigate(waitingRoomPath(ownRoomId), { replace: true }),
  })
  const { isConnected, connection } = socket
  const lobby = deriveWaitingRoomState(table, session?.playerId ?? null)

  const { isLeaving, leave } = useLeaveTableOnce(async () => {
    if (session) await giveUpSeat(socket, session)
  })
  const { fillsSeats } = readHostPreferences(roomId)
  const actions = useRoomActions({ socket, roomId, session, lobby, fillsSeats, storeSeat })

  // The seat may be offered to others only while the lobby is open and shown and this player is
  // neither the host, nor ready, nor about to be. An automatic join needs an empty stored seat, so
  // a player who still holds one anywhere is not seated a second time.
  useSeatDuringAbsence({
    socket,
    binding,
    isReserved: !lobby.isOpen || !lobby.isShown || lobby.isHost || lobby.isReady || actions.wantsReady,
    canJoin: join.isReady && storedSeat === null && table !== null && !isClosedToNewPlayers(table),
    join: join.joinAutomatically,
  })

  const isElsewhere = binding.kind === 'elsewhere'
  const fillsInSeconds = useSeatFiller(table, lobby.isHost && !isElsewhere && isConnected, actions.startWithBots)

  // Leaving turns this off, so a match that starts while the seat is being given up does not pull
  // the player to the table.
  const isMovingOn = session !== null && !isElsewhere && table !== null && isMatchRunning(table) && !isLeaving
  const isBound = binding.kind === 'bound'
  useEffect(() => {
    if (!isMovingOn) return
    // If the binding becomes `bound` during the 800 ms, the effect runs again: the cleanup cancels
    // the slow timer, and the new one has no delay.
    const timer = setTimeout(() => goToLiveTable(navigate, roomId, state), isBound ? 0 : REDIRECT_MS)
    return () => clearTimeout(timer)
  }, [isMovingOn, isBound, roomId, state, navigate])

  const banner = roomBannerFor({ binding, join, reservedSeat: reservedTableOf(report).kind, table, ending })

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
    isLeaving,
    leave: () => void leave(currentProduct().routes.privateTable),
    isGone: isDeadEnd(banner),
    fillsInSeconds,
    /** True if bots will take the free seats as soon as all players are ready. */
    fillsLater:
      lobby.isOpen && !lobby.awaits && lobby.freeCount > 0 && (lobby.isHost ? fillsSeats : table?.fillsSeats === true),
    ...actions,
  }
}
