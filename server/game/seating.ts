import { botNames } from '../../src/engine/rules/botNames'
import { SEATS, type SeatId } from '../../src/engine/rules/seats'
import { SEAT_ELSEWHERE } from '../../src/engine/wire/serverFrames'
import { visibleText } from '../../src/engine/wire/visibleText'
import { dropLink, freeSeat } from './drops'
import { tellMatch } from './matchRun'
import { demand, Refusal, refusalFrame } from './refusal'
import { greetGuest, isSame, keepHostMark, seatsShown } from './reunion'
import {
  HELD_MS,
  type Link,
  lifeEndOf,
  newSeat,
  peopleOf,
  type Room,
  type Seat,
  scaled,
  seatsOf,
  TOLD_NOTHING,
} from './room'
import { dropOlderTokens, hashToken, issueToken } from './seatTokens'

/** A player who wants to join. If the backend is down, `later` resolves to the account. */
export type Visitor = Pick<Seat, 'displayName' | 'userId' | 'guest'> & { later?: Promise<string | null> }

/** P1 is the host's seat, so it is assigned last. */
const ORDER_OF_ARRIVAL: readonly SeatId[] = ['P2', 'P3', 'P4', 'P1']

/** The limit of the name field on the pages, `DISPLAY_NAME_MAX_LENGTH`. */
const LONGEST_NAME = 30

export function cleanName(name: string): string {
  const printable = visibleText(name)
    .replace(/[^\P{Cc}\s]/gu, '')
    .replace(/\s+/g, ' ')
  const characters = Array.from(printable.trim())
  return characters.slice(0, LONGEST_NAME).join('').trim() || 'Player'
}

/** Returns the data with which a page can bind its seat again. */
export function seatReply(room: Room, seat: Seat) {
  const { token, tokens } = issueToken(seat.tokens)
  seat.tokens = tokens
  room.changed()
  return {
    roomId: room.code,
    playerId: seat.id,
    displayName: seat.displayName,
    reconnectToken: token,
    reconnectTokenExpiresAt: new Date(lifeEndOf(room)).toISOString(),
    serverTimeMs: room.house.now(),
  }
}

/** Binds a seat to a connection. If a bot was playing for the player, it stops at once. */
export function bind(link: Link, room: Room, seat: Seat): void {
  if (link.held?.seat !== seat) dropLink(link)
  if (seat.link && seat.link !== link) {
    seat.link.held = null
    // The player has moved to another page. The old page has to be notified, because it gets no more snapshots.
    seat.link.send(refusalFrame(SEAT_ELSEWHERE, 'notSeated'))
  }
  link.held = { room, seat }
  seat.link = link
  seat.drop = null
  room.touchedAtMs = room.house.now()
  seat.told = { ...TOLD_NOTHING }
  if (seat.isTakenOver) {
    seat.isTakenOver = false
    tellMatch(room, { kind: 'seatHeldBy', seat: seat.id, holder: 'person' })
  }
  room.changed()
}

/** Throws if the player uses the seat on another page, so that a forgotten tab does not take it back automatically. */
export function demandNobodySince(link: Link, { link: present }: Seat): void {
  const isOther = present?.isOpen && present.page !== undefined && present.page !== link.page
  demand(!isOther, 'seatElsewhere')
}

/**
 * Throws if the connection has a seat in another room. The only exception is a waiting room without other players,
 * which the player may leave, for example after a cancelled request.
 */
export function demandFreeToEnter({ held }: Link, room: Room | null): void {
  if (!held || held.room === room) return
  const isAlone = !held.room.match && peopleOf(held.room).length === 1
  demand(isAlone, 'boundElsewhere')
}

/** Frees the previous seat of a connection if it is in another room. */
export function vacate(held: Link['held'], room: Room): void {
  if (!held || held.room === room) return
  held.seat.link = null
  freeSeat(held.room, held.seat)
  held.room.changed()
}

export function seatVisitor(room: Room, id: SeatId, { displayName, userId, guest, later }: Visitor): Seat {
  const seat = {
    ...newSeat(room.house, { id, displayName, userId, isComputer: false }),
    ...room.spareAllowances.shift(),
    guest,
  }
  if (later) nameLater(room, seat, later)
  keepHostMark(room, id, seat)
  greetGuest(room, seat)
  room.seats[id] = seat
  return seat
}

/** Fills all free seats with bots. */
export function fillSeats(room: Room): void {
  for (const seat of seatsShown(room)) room.seats[seat.id] = seat
  if (SEATS.every((id) => room.seats[id])) return
  const taken = new Set(seatsOf(room).map((seat) => seat.displayName))
  const names = botNames(6, 'Pro', room.house.random).filter((name) => !taken.has(name))
  for (const id of SEATS) {
    if (room.seats[id]) continue
    const displayName = names.shift() ?? 'Computer'
    room.seats[id] = newSeat(room.house, { id, displayName, userId: null, isComputer: true })
  }
}

function nameLater(room: Room, seat: Seat, later: Promise<string | null>): void {
  seat.isUnnamed = true
  seat.identified = later.then((known) => {
    seat.userId = known
    seat.isUnnamed = false
    room.changed()
  })
}

/**
 * Links the seat of a guest to the account with which the player has signed in since, so that the player is paid. An
 * account cannot have two seats.
 */
export function nameGuest(room: Room, seat: Seat, account: Promise<string | null>): void {
  const isElsewhere = (userId: string | null) => peopleOf(room).some((one) => one !== seat && one.userId === userId)
  nameLater(
    room,
    seat,
    account.then((userId) => (isElsewhere(userId) ? null : userId)),
  )
}

/** After a restart, the page has to send its access token again if the backend had not confirmed the account before. */
export function awaitClaim(room: Room, seat: Seat): void {
  const claimed = new Promise<string | null>((resolve) => {
    seat.claim = resolve
    setTimeout(resolve, scaled(room.house, HELD_MS), null).unref()
  })
  nameLater(room, seat, claimed)
}

/** Moves a player to another seat. A host stays host. */
export function moveSeat(room: Room, seat: Seat, target: SeatId): void {
  demand(!room.match, 'lobbyOver')
  if (seat.id === target) return
  demand(!room.seats[target], 'seatTaken')
  delete room.seats[seat.id]
  if (room.host === seat.id) room.host = target
  else keepHostMark(room, target, seat)
  room.seats[target] = seat
  seat.id = target
  seat.ready = false
  room.changed()
}

function demandBeforeStart({ match }: Room, { later }: Visitor): void {
  // The player may already have a seat. While the backend cannot confirm the account, the error therefore asks the
  // player to try again.
  demand(!match, later ? 'serverBusy' : 'joinAfterStart')
}

/** Returns the seat of a player who has no token for it. */
export function seatOf(room: Room, { userId, guest }: Pick<Visitor, 'userId' | 'guest'>): Seat | undefined {
  const people = peopleOf(room).filter((seat) => !seat.hasLeft)
  return (
    people.find((seat) => userId !== null && seat.userId === userId) ??
    people.find((seat) => guest !== null && seat.guest === guest)
  )
}

/** Returns the seat that a joining player already has. The reply to an earlier request may have been lost. */
export function ownSeat(room: Room, { held }: Link, visitor: Visitor): Seat | undefined {
  return held?.room === room && !held.seat.hasLeft ? held.seat : seatOf(room, visitor)
}

export function sitDownAgain(room: Room, seat: Seat, { displayName, userId, later }: Visitor): Seat {
  const isGuest = seat.userId === null && !seat.isUnnamed
  if (isGuest && !room.match && (userId || later)) nameGuest(room, seat, later ?? Promise.resolve(userId))
  seat.displayName = displayName
  return seat
}

export function joinAnywhere(room: Room, link: Link, visitor: Visitor): Seat {
  const own = ownSeat(room, link, visitor)
  if (own) return sitDownAgain(room, own, visitor)
  demandBeforeStart(room, visitor)
  const free = ORDER_OF_ARRIVAL.filter((id) => !room.seats[id])
  const awaited = room.reunion?.guests.filter(({ seat }) => free.includes(seat)) ?? []
  const place =
    awaited.find((guest) => isSame(guest, visitor))?.seat ??
    free.find((id) => !awaited.some(({ seat }) => seat === id)) ??
    free[0]
  demand(place, 'roomFull')
  return seatVisitor(room, place, visitor)
}

export function joinSeat(room: Room, link: Link, visitor: Visitor, id: SeatId): Seat {
  const own = ownSeat(room, link, visitor)
  if (own?.id === id) return sitDownAgain(room, own, visitor)
  demandBeforeStart(room, visitor)
  demand(seatsOf(room).length < 4 || own, 'roomFull')
  demand(!room.seats[id], 'seatTaken')
  if (!own) return seatVisitor(room, id, visitor)
  moveSeat(room, own, id)
  return sitDownAgain(room, own, visitor)
}

type Return = { reconnectToken: string; playerId?: SeatId; returns?: boolean }

export function rebind(room: Room, link: Link, { reconnectToken, playerId: id, returns }: Return): Seat {
  const hash = hashToken(reconnectToken)
  const seat = peopleOf(room).find(({ tokens }) => tokens.includes(hash))
  if (!seat) {
    if (room.expiredTokens.includes(hash)) throw new Refusal('tokenExpired')
    throw new Refusal(id && room.seats[id] ? 'tokenWrong' : 'tokenUnknown')
  }
  if (returns) demandNobodySince(link, seat)
  if (id && id !== seat.id) {
    // The player has changed seats, but the page closed before it had stored the new seat. The request therefore names
    // the old seat.
    demand(!room.match && !room.seats[id], 'tokenWrong')
    moveSeat(room, seat, id)
  }
  seat.tokens = dropOlderTokens(seat.tokens, hash)
  return seat
}
