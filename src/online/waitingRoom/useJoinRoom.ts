import { useState } from 'react'
import { useGuestIdentity } from '../../accounts/guest/useGuestIdentity'
import { useIdentity } from '../../accounts/session/playerIdentity'
import { useAuth } from '../../accounts/session/useAuth'
import type { SeatId } from '../../engine/rules/seats'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import type { RoomReply } from '../../engine/wire/serverFrames'
import {
  ACCOUNT_UNCONFIRMED_TEXT,
  isTableGone,
  roomErrorMessage,
  SERVER_UNAVAILABLE,
  TABLE_FULL_TEXT,
} from '../room/errorTexts'
import { findOwnTable } from '../room/findOwnTable'
import { isMatchRunning } from '../room/isMatchRunning'
import { leaveOtherTable } from '../room/leaveOtherTable'
import type { StoredSeat } from '../room/privateRoomSession'
import { useOwnName } from '../room/useOwnName'
import type { ReservedTable } from '../room/useReservedSeat'
import type { GameSocket } from '../socket/useGameSocket'
import { preferredSeat } from './lobby'

export const MAX_NAME_LENGTH = 24

const NO_REPLY_TEXT = "Game server didn't respond — please try again."
const NOT_JOINED = "Couldn't join the room."

/**
 * Joins a room for a player who opened its URL and has no seat there. `reportedTable` is the table at which the player
 * has a seat, as far as the page knows. A player who has had a seat in this room, `lastSeat`, gets it again if it is free.
 */
export function useJoinRoom(
  socket: GameSocket,
  roomId: string,
  table: RoomPublicSnapshot | null,
  reportedTable: ReservedTable,
  lastSeat: SeatId | undefined,
  onSeated: (seat: StoredSeat) => void,
) {
  const { isConnected, page, request } = socket
  const { status, user, session } = useAuth()
  const playerIdentity = useIdentity()
  const { identity } = useGuestIdentity()
  const account = status === 'authenticated' ? user : null
  const defaultName = useOwnName()
  const [typedName, setName] = useState<string | null>(null)
  const [failure, setFailure] = useState<string | null>(null)
  /** True if the match has started or is over, so that another attempt would fail too. */
  const [isTooLate, setTooLate] = useState(false)
  const [isJoining, setJoining] = useState(false)
  /** A running match that the page discovered only after the player had pressed "Join". Joining would end it. */
  const [foundMatch, setFoundMatch] = useState<ReservedTable | null>(null)
  const isReportOld = reportedTable.kind === 'unknown' || reportedTable.kind === 'waiting'
  const otherTable = (isReportOld && foundMatch) || reportedTable
  /** The match that the player leaves by joining. The page says so beside the button. */
  const leftMatch = otherTable.kind === 'playing' ? otherTable.roomId : null

  const name = typedName ?? defaultName
  const displayName = name.trim().slice(0, MAX_NAME_LENGTH) || defaultName

  function handleSeated(requestedSeat: SeatId | undefined, reply: RoomReply) {
    const { reconnectToken, reconnectTokenExpiresAt, playerId = requestedSeat ?? 'P2' } = reply
    if (!reconnectToken) {
      setFailure(roomErrorMessage({}, NOT_JOINED))
      return
    }
    leaveOtherTable(socket, roomId, leftMatch)
    const seat = { roomId, playerId, reconnectToken, reconnectTokenExpiresAt }
    onSeated({ ...seat, isHost: false, displayName, ownName: defaultName, tableCode: roomId })
  }

  async function send(playerId: SeatId | undefined): Promise<void> {
    setJoining(true)
    const outcome = await request(
      {
        type: 'JOIN_ROOM',
        requestId: newRequestId('freshjoin'),
        roomId,
        playerId,
        displayName,
        accessToken: account ? session?.access_token : undefined,
        guestId: identity.guestId,
        page,
      },
      { onLateReply: (reply) => handleSeated(playerId, reply) },
    )
    setJoining(false)
    if (outcome.kind === 'ok') handleSeated(playerId, outcome.reply)
    else if (outcome.kind === 'unanswered')
      setFailure(socket.gameConnection.isConnected() ? NO_REPLY_TEXT : SERVER_UNAVAILABLE)
    else if (outcome.reason === 'roomFull') setFailure(TABLE_FULL_TEXT)
    // If the requested seat has been taken, the request is repeated without a seat, and the server chooses a free one. If
    // the match has just started, the server can only return the player's own seat.
    else if (playerId && (outcome.reason === 'seatTaken' || outcome.reason === 'joinAfterStart')) await send(undefined)
    else {
      setTooLate(isTableGone(outcome))
      setFailure(roomErrorMessage(outcome, NOT_JOINED))
    }
  }

  /** Joins, unless that would end a running match of which the player has not been told. */
  async function checkAndSend(): Promise<void> {
    setJoining(true)
    const ownTable = await findOwnTable(socket.gameConnection)
    if (ownTable.kind === 'unknown') {
      setJoining(false)
      setFailure(socket.gameConnection.isConnected() ? NO_REPLY_TEXT : SERVER_UNAVAILABLE)
    } else if (ownTable.kind === 'playing' && ownTable.roomId !== leftMatch && ownTable.roomId !== roomId) {
      setJoining(false)
      setFoundMatch(ownTable)
    } else {
      // In a running match no seat is requested, because only the server knows which seat belongs to the player.
      await send(table && isMatchRunning(table) ? undefined : (lastSeat ?? preferredSeat(table)))
    }
  }

  return {
    otherTable,
    isReady: isConnected && status !== 'loading',
    isJoining,
    // Once the connection is back, the player can simply try again.
    failure: isConnected && failure === SERVER_UNAVAILABLE ? null : failure,
    isTooLate,
    name,
    defaultName,
    setName,
    tryAgain: () => setFailure(null),
    join() {
      const errorText = !isConnected
        ? SERVER_UNAVAILABLE
        : playerIdentity.kind === 'unknown'
          ? ACCOUNT_UNCONFIRMED_TEXT
          : null
      setFailure(errorText)
      if (!errorText) void checkAndSend()
    },
  }
}
