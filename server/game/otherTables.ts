import { SEAT_LOST } from '../../src/engine/wire/serverFrames'
import { countAsLeaving, freeSeat, newDisconnect, replaceWithBot } from './disconnects'
import { expectPlayer } from './rematchLobby'
import { errorFrame } from './requestError'
import {
  type ClientConnection,
  humansOf,
  isRunning,
  isSeatHoldOver,
  type Room,
  type Seat,
  type SeatedPlayer,
  saveVote,
  transferHost,
} from './room'
import { type RoomRegistry, rematchRoomFor } from './rooms/roomRegistry'
import { hashToken } from './seatTokens'

/** A player has one table at a time: who joins another one leaves the previous one. */

/** The seat that the device of a joining player has stored. The page leaves it as soon as the new seat has arrived. */
export type OwnSeat = { roomId: string; reconnectToken: string; seenRevision?: number }
/** A seat belongs to the verified account, or to the device that knows its token. */
type SeatOwner = { userId: string | null; ownSeat?: OwnSeat }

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
 * result by closing the page. The match whose rematch `code` is does not count.
 */
export const isAtOtherTable = (registry: RoomRegistry, code: string, player: SeatOwner): boolean =>
  seatsElsewhere(registry, code, player).some(
    ({ room, seat }) => room.nextRoomCode !== code && (room.overAtMs === null || seat.connection !== null),
  )

/**
 * Returns the player's seat in another waiting room if somebody has come there whom the player has not seen yet, or whose
 * table `code` was. It is probably a friend, so the player returns there. Otherwise, friends who join each other's tables
 * at the same time would swap tables.
 */
export function findSeatWithNewFriend(
  registry: RoomRegistry,
  code: string,
  player: SeatOwner,
): SeatedPlayer | undefined {
  const seenRevision = player.ownSeat?.seenRevision ?? Number.POSITIVE_INFINITY
  return seatsElsewhere(registry, code, player).find(({ room, seat }) => {
    const hasCome = (friend: Seat) =>
      friend !== seat &&
      !isSeatHoldOver(room, friend) &&
      (friend.firstRevision > seenRevision || (friend.previousRoomCode === code && !registry.rooms.has(code)))
    return !room.match && humansOf(room).some(hasCome)
  })
}

/**
 * Returns the waiting room that all players of this one have just joined. Their seats here are about to become free. Only
 * a player who leaves another waiting room follows them, because the friends may be moving in a circle. Nobody else gets
 * to a private table without its code.
 */
export function findNextRoom(registry: RoomRegistry, room: Room, player: SeatOwner): Room | undefined {
  const leavesWaitingRoom = seatsElsewhere(registry, room.code, player).some((seated) => !seated.room.match)
  const [code, ...otherCodes] = new Set(humansOf(room).map(({ nextRoomCode }) => nextRoomCode))
  const nextRoom = code ? registry.rooms.get(code) : undefined
  return leavesWaitingRoom && otherCodes.length === 0 && !room.match && !nextRoom?.match ? nextRoom : undefined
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
    if (!previous.room.match) {
      seat.previousRoomCode = previous.room.code
      previous.seat.nextRoomCode = room.code
    }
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
    seat.disconnect ??= newDisconnect(room)
    if (isRunning(room)) replaceWithBot(room, seat)
    if (!seat.disconnect.isCounted) countAsLeaving(room, seat)
    if (room.host === seat.id) transferHost(room)
  }
  room.changed()
}
