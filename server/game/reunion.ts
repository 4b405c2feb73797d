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

/** After a match its people meet again at another table, on the same seats. */

type Person = Pick<Seat, 'displayName' | 'userId' | 'guest'>

/** By the account, else by what the device calls its player. The name has to do only where a page tells neither. */
export function isSame(awaited: Person, who: Person): boolean {
  if (awaited.userId && who.userId) return awaited.userId === who.userId
  if (awaited.guest && who.guest) return awaited.guest === who.guest
  return !awaited.userId && !who.userId && awaited.displayName === who.displayName
}

/** Who is awaited at a new table. Without a table before it, somebody has merely prepared it. */
export function newReunion(house: House, before: Room | undefined): Reunion {
  const seats = before ? seatsOf(before) : []
  const expected = seats.filter(({ id, isComputer }) => !isComputer && !before?.leftBehind.includes(id))
  return {
    awaitHostUntilMs: house.now() + scaled(house, AWAIT_HOST_MS),
    guests: expected.map(({ id, userId, guest, displayName }) => {
      // The old table has another host by now when the line of this one is slow.
      const isComing = before?.votes[id] === 'confirmed' || before?.successorHost === id
      return { seat: id, userId, guest, displayName, isComing }
    }),
    computers: seats.filter(({ isComputer }) => isComputer).map(({ id, displayName }) => ({ seat: id, displayName })),
    beginsByItself: before !== undefined,
  }
}

/** Until somebody else sits there, the computer players of the table before have their places at this one. */
export function seatsShown(room: Room): Seat[] {
  const { house, match, seats, reunion } = room
  if (match || !reunion) return seatsOf(room)
  const computerAt = (id: SeatId) => {
    const known = reunion.computers.find(({ seat }) => seat === id)
    return known ? newSeat(house, { id, displayName: known.displayName, userId: null, isComputer: true }) : []
  }
  return SEATS.flatMap((id) => seats[id] ?? computerAt(id))
}

/** Whoever comes first may sit where the host of the table before is awaited, but is not the host by that. */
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

/** Whoever comes from the table before has said there that they want to play. One whose name has changed since is known by the seat. */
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

/** Said yes when the others had gone on already: the next match waits for this one, too. */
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

/** The guests who said yes and are on the way. Nobody is waited for longer than a seat is held. */
export function awaitedGuests({ house, openedAtMs, reunion }: Room): Person[] {
  if (!reunion || house.now() >= openedAtMs + scaled(house, HELD_MS)) return []
  return reunion.guests.filter(({ isComing }) => isComing)
}

/** All who wanted to play again are here, so there is nothing left to press. */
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
