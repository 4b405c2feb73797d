import { SEATS, type SeatId } from '../../src/engine/rules/seats'
import {
  AWAIT_HOST_MS,
  HELD_MS,
  type House,
  isAway,
  newSeat,
  passHostMark,
  peopleOf,
  type Reunion,
  type Room,
  type Seat,
  scaled,
  seatsOf,
} from './room'

/** After a match, the players can move to another room for a rematch and get the same seats. */

type Person = Pick<Seat, 'displayName' | 'userId' | 'guest'>

/** Compares accounts, or the ids of guests. Names are compared only if both are missing. */
export function isSame(awaited: Person, who: Person): boolean {
  if (awaited.userId && who.userId) return awaited.userId === who.userId
  if (awaited.guest && who.guest) return awaited.guest === who.guest
  return !awaited.userId && !who.userId && awaited.displayName === who.displayName
}

/**
 * Creates the list of players who are expected in a new room. `before` is the room of the previous match; without it, a
 * player has prepared the room in the backend.
 */
export function newReunion(house: House, before: Room | undefined): Reunion {
  const seats = before ? seatsOf(before) : []
  const expected = seats.filter(({ id, isComputer }) => !isComputer && !before?.leftBehind.includes(id))
  return {
    awaitHostUntilMs: house.now() + scaled(house, AWAIT_HOST_MS),
    guests: expected.map(({ id, userId, guest, displayName }) => {
      // The host is expected even without a vote. If the host's connection was slow, the previous room already has
      // another host.
      const isComing = before?.votes[id] === 'confirmed' || before?.successorHost === id
      return { seat: id, userId, guest, displayName, isComing }
    }),
    computers: seats.filter(({ isComputer }) => isComputer).map(({ id, displayName }) => ({ seat: id, displayName })),
    beginsByItself: before !== undefined,
  }
}

/**
 * Returns the occupied seats. Until the match starts, the bots of the previous match are shown on the seats that are
 * still free.
 */
export function seatsShown(room: Room): Seat[] {
  const { house, match, seats, reunion } = room
  if (match || !reunion) return seatsOf(room)
  const computerAt = (id: SeatId) => {
    const known = reunion.computers.find(({ seat }) => seat === id)
    return known ? newSeat(house, { id, displayName: known.displayName, userId: null, isComputer: true }) : []
  }
  return SEATS.flatMap((id) => seats[id] ?? computerAt(id))
}

/** If another player takes the seat that is reserved for the host, the host gets another seat and keeps the role. */
export function keepHostMark(room: Room, taken: SeatId, who: Seat): void {
  const { reunion, host, seats } = room
  const awaited = reunion?.guests.find(({ seat }) => seat === host)
  if (taken !== host || !reunion || !awaited || who.isUnnamed || isSame(awaited, who)) return
  const free = SEATS.filter((id) => id !== taken && !seats[id])
  const place = free.find((id) => !reunion.guests.some(({ seat }) => seat === id)) ?? free[0]
  if (!place) {
    passHostMark(room)
    return
  }
  room.host = place
  const guests = reunion.guests.map((guest) => (guest === awaited ? { ...guest, seat: place } : guest))
  room.reunion = { ...reunion, guests }
}

/**
 * Marks a player as ready who has agreed to the rematch in the previous room. If the name has changed, the player is
 * recognised by the seat.
 */
export function greetGuest(room: Room, seat: Seat): void {
  const { reunion } = room
  if (!reunion?.beginsByItself) return
  const { guests } = reunion
  const coming = guests.filter(({ isComing }) => isComing)
  const expected =
    coming.find((guest) => isSame(guest, seat)) ??
    coming.find((guest) => guest.seat === seat.id) ??
    guests.find((guest) => isSame(guest, seat))
  if (!expected) return
  seat.ready = true
  room.reunion = {
    ...reunion,
    guests: guests.map((guest) => (guest === expected ? { ...guest, isComing: false } : guest)),
  }
}

/** Lets the next match wait for a player who has agreed to the rematch after the others had left the table. */
export function expectGuest(next: Room | undefined, late: Seat): void {
  if (!next?.reunion) return
  const { guests } = next.reunion
  const same = guests.filter((guest) => isSame(guest, late))
  const expected = same.find(({ seat }) => seat === late.id) ?? same[0]
  next.reunion = {
    ...next.reunion,
    guests: guests.map((guest) => (guest === expected ? { ...guest, isComing: true } : guest)),
  }
  next.changed()
}

/**
 * Returns the players who have agreed to the rematch but have not arrived yet. They are expected for as long as seats
 * are reserved.
 */
export function awaitedGuests({ house, openedAtMs, reunion }: Room): Person[] {
  if (!reunion || house.now() >= openedAtMs + scaled(house, HELD_MS)) return []
  return reunion.guests.filter(({ isComing }) => isComing)
}

/** True if all players who want a rematch are in the room, so that the match can start automatically. */
export function isReunited(room: Room): boolean {
  const people = peopleOf(room)
  return (
    !room.match &&
    room.reunion?.beginsByItself === true &&
    people.length > 0 &&
    people.every((seat) => seat.ready && !isAway(room, seat)) &&
    awaitedGuests(room).length === 0
  )
}
