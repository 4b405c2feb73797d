import { SEATS, type SeatId } from '../../src/engine/rules/seats'
import {
  AWAIT_HOST_MS,
  humansOf,
  isAway,
  isReplaceable,
  newSeat,
  type RematchLobby,
  type Room,
  SEAT_HOLD_MS,
  type Seat,
  type ServerContext,
  scaled,
  seatsOf,
  transferHost,
} from './room'

/** After a match, the players can move to another room for a rematch and get the same seats. */

type HumanPlayer = Pick<Seat, 'displayName' | 'userId' | 'guest'>

type PlayerIds = Pick<Seat, 'userId' | 'guest'>

/** Compares the accounts or the guest ids of two players. Returns null if they have neither in common. */
function compareIds(expected: PlayerIds, player: PlayerIds): boolean | null {
  if (expected.userId && player.userId) return expected.userId === player.userId
  return expected.guest && player.guest ? expected.guest === player.guest : null
}

/** Compares the ids of two players. Names are compared only if neither player has an account and a guest id is missing. */
export function isSameHuman(expected: HumanPlayer, player: HumanPlayer): boolean {
  const areNamesCompared = !expected.userId && !player.userId
  return compareIds(expected, player) ?? (areNamesCompared && expected.displayName === player.displayName)
}

/**
 * Returns the player's seat in the previous match. Names are not compared: voice chat continues between the players of
 * that match, and a newcomer may have the name of one of them.
 */
export function findPreviousSeat({ rematchLobby }: Room, player: PlayerIds): Seat['previousSeat'] {
  return rematchLobby?.previousHumans?.find((human) => compareIds(human, player))?.previousSeat ?? null
}

/**
 * Creates the list of players who are expected in a new room. `before` is the room of the previous match. It is missing
 * if a player has prepared the new room in the backend.
 */
export function newRematchLobby(context: ServerContext, before: Room | undefined): RematchLobby {
  const seats = before ? seatsOf(before) : []
  const expected = seats.filter(({ id, isBot }) => !isBot && !before?.leftBehind.includes(id))
  return {
    awaitHostUntilMs: context.now() + scaled(context, AWAIT_HOST_MS),
    guests: expected.map(({ id, userId, guest, displayName }) => {
      // The player who has sent the code of this room is expected even without a vote.
      const isComing = before?.votes[id] === 'confirmed' || before?.successorHost === id
      return { seat: id, userId, guest, displayName, isComing }
    }),
    previousHumans: seats.flatMap(({ id, isBot, userId, guest }) =>
      before && !isBot ? { userId, guest, previousSeat: { roomId: before.code, playerId: id } } : [],
    ),
    bots: seats.filter(({ isBot }) => isBot).map(({ id, displayName }) => ({ seat: id, displayName })),
    beginsByItself: before !== undefined,
  }
}

/**
 * Returns the occupied seats. Until the match starts, the bots of the previous match are shown on the seats that are
 * still free.
 */
export function displayedSeats(room: Room): Seat[] {
  const { context, match, seats, rematchLobby } = room
  if (match || !rematchLobby) return seatsOf(room)
  const botAt = (id: SeatId) => {
    const previousBot = rematchLobby.bots.find(({ seat }) => seat === id)
    return previousBot ? newSeat(context, { id, displayName: previousBot.displayName, userId: null, isBot: true }) : []
  }
  return SEATS.flatMap((id) => seats[id] ?? botAt(id))
}

/** If another player takes the seat that is reserved for the host, the host gets another seat and keeps the role. */
export function keepHostRole(room: Room, takenSeat: SeatId, newcomer: Seat): void {
  const { rematchLobby, host, seats } = room
  const awaitedHost = rematchLobby?.guests.find(({ seat }) => seat === host)
  if (takenSeat !== host || !rematchLobby || !awaitedHost || newcomer.isUnnamed || isSameHuman(awaitedHost, newcomer))
    return
  const freeSeats = SEATS.filter((id) => id !== takenSeat && !seats[id])
  const freeSeatId = freeSeats.find((id) => !rematchLobby.guests.some(({ seat }) => seat === id)) ?? freeSeats[0]
  if (!freeSeatId) {
    transferHost(room)
    return
  }
  room.host = freeSeatId
  const guests = rematchLobby.guests.map((guest) => (guest === awaitedHost ? { ...guest, seat: freeSeatId } : guest))
  room.rematchLobby = { ...rematchLobby, guests }
}

/**
 * Marks a player as ready who has agreed to the rematch in the previous room. A player who cannot be identified
 * otherwise is recognised by the seat.
 */
export function welcomeExpectedPlayer(room: Room, seat: Seat): void {
  const { rematchLobby } = room
  if (!rematchLobby?.beginsByItself) return
  const { guests } = rematchLobby
  const confirmedGuests = guests.filter(({ isComing }) => isComing)
  const expected =
    confirmedGuests.find((guest) => isSameHuman(guest, seat)) ??
    confirmedGuests.find((guest) => guest.seat === seat.id) ??
    guests.find((guest) => isSameHuman(guest, seat))
  if (!expected) return
  seat.ready = true
  room.rematchLobby = {
    ...rematchLobby,
    guests: guests.map((guest) => (guest === expected ? { ...guest, isComing: false } : guest)),
  }
}

/**
 * Makes the next match wait for a player who has agreed to the rematch late, after the others had left the table, or no
 * longer wait for a player who does not come.
 */
export function expectPlayer(nextRoom: Room | undefined, lateSeat: Seat, isComing = true): void {
  if (!nextRoom?.rematchLobby) return
  // The player is already there: the vote for the rematch has arrived late.
  if (isComing && humansOf(nextRoom).some((seat) => isSameHuman(seat, lateSeat))) return
  const { guests } = nextRoom.rematchLobby
  const matchingGuests = guests.filter((guest) => isSameHuman(guest, lateSeat))
  const isOnSameSeat = ({ seat }: { seat: SeatId }) => seat === lateSeat.id
  // A player who has signed in since the match is recognised only by the seat.
  const expected = matchingGuests.find(isOnSameSeat) ?? matchingGuests[0] ?? guests.find(isOnSameSeat)
  nextRoom.rematchLobby = {
    ...nextRoom.rematchLobby,
    guests: guests.map((guest) => (guest === expected ? { ...guest, guest: lateSeat.guest, isComing } : guest)),
  }
  nextRoom.changed()
}

/**
 * Returns the players who have agreed to the rematch but have not arrived yet. They are expected for as long as seats
 * are reserved.
 */
export function expectedPlayers({ context, openedAtMs, rematchLobby }: Room): HumanPlayer[] {
  if (!rematchLobby || context.now() >= openedAtMs + scaled(context, SEAT_HOLD_MS)) return []
  return rematchLobby.guests.filter(({ isComing }) => isComing)
}

/** True if all players who want a rematch are in the room, so that the match can start automatically. */
export function isRematchComplete(room: Room): boolean {
  const humans = humansOf(room).filter((seat) => !isReplaceable(room, seat))
  return (
    !room.match &&
    room.rematchLobby?.beginsByItself === true &&
    humans.length > 0 &&
    humans.every((seat) => seat.ready && !isAway(room, seat)) &&
    expectedPlayers(room).length === 0
  )
}
