import { SEAT_LOST } from '../../src/engine/wire/serverFrames'
import { countAsLeaving, freeSeat, newDisconnect, replaceWithBot } from './disconnects'
import { expectPlayer } from './rematchLobby'
import { errorFrame } from './requestError'
import {
  type ClientConnection,
  humansOf,
  isRunning,
  type Seat,
  type SeatedPlayer,
  saveVote,
  scaled,
  transferHost,
} from './room'
import { type RoomRegistry, rematchRoomFor } from './rooms/roomRegistry'
import { hashToken } from './seatTokens'

/** A player has one table at a time: who joins another one leaves the previous one. */

/** The seat that the device of a joining player has stored. The page leaves it as soon as the new seat has arrived. */
export type OwnSeat = { roomId: string; reconnectToken: string; isLeaving?: boolean }
/** A seat belongs to the verified account, or to the device that knows its token. */
type SeatOwner = { userId: string | null; guest?: string | null; ownSeat?: OwnSeat }

const isStored = ({ room, seat }: SeatedPlayer, ownSeat: OwnSeat | undefined) =>
  ownSeat?.roomId === room.code && seat.tokens.includes(hashToken(ownSeat.reconnectToken))

/** Returns the player's seats at other tables than `code`. */
function seatsElsewhere({ rooms }: RoomRegistry, code: string, { userId, ownSeat }: SeatOwner): SeatedPlayer[] {
  return [...rooms.values()]
    .flatMap((room) => (room.code === code ? [] : humansOf(room).map((seat) => ({ room, seat }))))
    .filter(
      (seated) =>
        !seated.seat.hasLeft && ((userId !== null && seated.seat.userId === userId) || isStored(seated, ownSeat)),
    )
}

/**
 * True if the player waits or plays at another table, or looks at the result of a match there. Players often leave the
 * result by closing the page, and a match for which a bot has taken over is no reason to stay there. The match whose
 * rematch `code` is does not count, nor does the seat that the page is leaving, unless another device uses it now.
 */
export const isAtOtherTable = (registry: RoomRegistry, code: string, player: SeatOwner): boolean =>
  seatsElsewhere(registry, code, player).some((seated) => {
    const { room, seat } = seated
    const isLeaving =
      !room.match && player.ownSeat?.isLeaving && isStored(seated, player.ownSeat) && seat.guest === player.guest
    const isInUse = seat.connection !== null || (room.overAtMs === null && !seat.isTakenOver)
    return room.nextRoomCode !== code && isInUse && !isLeaving
  })

/** For this time, players may not have noticed yet that a friend has come to their table. */
const ARRIVAL_MS = 15_000

/**
 * Returns the player's seat in another waiting room if somebody has just come there from the requested table. The player
 * stays there, because friends who accept each other's invitations would otherwise swap tables. The next attempt
 * succeeds: the player's page then has the token that it got when the player stayed.
 */
export function findSeatWithNewFriend(
  registry: RoomRegistry,
  code: string,
  player: SeatOwner,
): SeatedPlayer | undefined {
  return seatsElsewhere(registry, code, player).find(({ room, seat }) => {
    const { tokens, missedTable } = seat
    const isNextAttempt =
      missedTable?.code === code &&
      player.ownSeat !== undefined &&
      tokens.indexOf(hashToken(player.ownSeat.reconnectToken)) >= tokens.indexOf(missedTable.token)
    const hasJustCome = ({ cameFrom }: Seat) =>
      cameFrom?.code === code && room.context.now() < cameFrom.atMs + scaled(room.context, ARRIVAL_MS)
    return !room.match && !isNextAttempt && humansOf(room).some((other) => other !== seat && hasJustCome(other))
  })
}

/**
 * Called when a player has taken a seat in a waiting room. Leaves the other waiting rooms and the finished matches in which
 * the same account has a seat, for example on another device. Players keep their seats in running matches, and in the match
 * whose rematch they have joined.
 */
export function leaveOtherDevices(
  registry: RoomRegistry,
  { seated, isOpen }: ClientConnection,
  ownSeat?: OwnSeat,
): void {
  // If the connection has closed in the meantime, the player may have returned to the other table.
  if (!seated || !isOpen) return
  const { room, seat } = seated
  for (const previous of seatsElsewhere(registry, room.code, { userId: seat.userId, ownSeat })) {
    if (!previous.room.match) seat.cameFrom = { code: previous.room.code, atMs: room.context.now() }
    const isKept = isRunning(previous.room) || previous.room.nextRoomCode === room.code || isStored(previous, ownSeat)
    if (!isKept) leaveForOtherTable(previous, registry, seat.connection)
  }
  if (!seat.isUnnamed) return
  // The backend has not confirmed the account yet.
  void seat.identified.then(() => {
    if (seat.connection?.seated?.seat === seat) leaveOtherDevices(registry, seat.connection, ownSeat)
  })
}

/** Leaves a table, and notifies the page that shows it, unless that page has sent the request. */
export function leaveForOtherTable(
  seated: SeatedPlayer,
  registry: RoomRegistry,
  requester: ClientConnection | null,
): void {
  const { connection } = seated.seat
  leave(seated, registry)
  if (connection !== requester) connection?.send(errorFrame(SEAT_LOST, 'joinedElsewhere'))
}

/** Leaves a table for good. */
export function leave({ room, seat }: SeatedPlayer, registry: RoomRegistry): void {
  if (seat.connection) seat.connection.seated = null
  seat.connection = null
  seat.tokens = []
  if (!room.match) {
    freeSeat(room, seat)
  } else {
    seat.hasLeft = true
    if (room.overAtMs !== null) {
      saveVote(room, seat.id, 'left')
      if (room.nextRoomCode && rematchRoomFor(registry, room.nextRoomCode) === room)
        expectPlayer(registry.rooms.get(room.nextRoomCode), seat, false)
    }
    // Players who were already disconnected have left at the time of the disconnect. If the server itself was down,
    // leaving has no consequences.
    seat.disconnect ??= newDisconnect(room, seat)
    if (isRunning(room)) replaceWithBot(room, seat)
    if (!seat.disconnect.isCounted) countAsLeaving(room, seat)
    if (room.host === seat.id) transferHost(room)
  }
  room.changed()
}
