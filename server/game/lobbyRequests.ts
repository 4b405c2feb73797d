import { SEATS, type SeatId } from '../../src/engine/rules/seats'
import { countAsLeaving, freeSeat, newDrop, takeOver } from './drops'
import { claimNewRoom, ROOM_CODE } from './hall/claimRoom'
import { findOrClaimRoom, findRoom } from './hall/findRoom'
import type { Hall } from './hall/hall'
import { startMatch } from './matchRun'
import { demand } from './refusal'
import { seatsShown } from './reunion'
import { type Held, isRunning, keepVote, type Link, passHostMark, peopleOf, type Room, type Seat } from './room'
import {
  bind,
  cleanName,
  demandFreeToEnter,
  demandNobodySince,
  fillSeats,
  joinAnywhere,
  joinSeat,
  moveSeat,
  nameGuest,
  ownSeat,
  rebind,
  seatOf,
  seatReply,
  seatVisitor,
  sitDownAgain,
  type Visitor,
  vacate,
} from './seating'
import { hashToken } from './seatTokens'

type Entry = {
  roomId: string
  playerId?: SeatId
  displayName: string
  accessToken?: string
  guestId?: string
  reconnectToken?: string
  renames?: boolean
  page?: string
  returns?: boolean
}

const hashGuest = (guestId: string | undefined) => (guestId === undefined ? null : hashToken(guestId))

async function identify(hall: Hall, { displayName, accessToken, guestId }: Entry): Promise<Visitor> {
  const identity = await hall.records.identify(accessToken)
  demand(identity.kind !== 'refused', 'badAccessToken')
  return {
    displayName: cleanName(displayName),
    userId: identity.kind === 'player' ? identity.userId : null,
    guest: hashGuest(guestId),
    later: identity.kind === 'unanswered' ? identity.later() : undefined,
  }
}

export async function createRoom(hall: Hall, link: Link, entry: Entry) {
  demand(ROOM_CODE.test(entry.roomId), 'invalidRequest')
  demandFreeToEnter(link, hall.rooms.get(entry.roomId) ?? null)
  const visitor = await identify(hall, entry)
  // The room exists already if the page has lost the reply to its first request.
  const open = hall.rooms.get(entry.roomId)
  const own = open && !open.match && ownSeat(open, link, visitor)
  if (own) return enter(link, open, () => sitDownAgain(open, own, visitor))
  const room = await claimNewRoom(hall, entry.roomId, visitor.userId, link)
  return enter(link, room, () => seatVisitor(room, 'P1', visitor))
}

export async function joinRoom(hall: Hall, link: Link, entry: Entry) {
  const { roomId, playerId, reconnectToken, page, returns } = entry
  link.page = page
  if (reconnectToken !== undefined) {
    const room = findRoom(hall, roomId, link)
    try {
      return enter(link, room, () => {
        const seat = rebind(room, link, { reconnectToken, playerId, returns })
        const isGuest = seat.userId === null && !seat.isUnnamed
        if (entry.renames) seat.displayName = cleanName(entry.displayName)
        if (seat.claim) void claimAccount(hall, seat, entry)
        else if (isGuest && !room.match && entry.accessToken) {
          seat.displayName = cleanName(entry.displayName)
          nameGuest(room, seat, accountLater(hall, entry))
        }
        return seat
      })
    } catch (refusal) {
      // The token may be outdated, because the player has used the seat on another device. The account or the guest id
      // then identifies the player.
      const person = await personOf(hall, entry)
      // The room may have closed while the backend was being called.
      const current = findRoom(hall, roomId, link)
      const own = seatOf(current, person)
      if (!own) throw refusal
      if (returns) demandNobodySince(link, own)
      if (entry.renames) own.displayName = cleanName(entry.displayName)
      return enter(link, current, () => own)
    }
  }
  demandFreeToEnter(link, hall.rooms.get(roomId) ?? null)
  const visitor = await identify(hall, entry)
  const room = await findOrClaimRoom(hall, roomId, link)
  return enter(link, room, () =>
    playerId ? joinSeat(room, link, visitor, playerId) : joinAnywhere(room, link, visitor),
  )
}

async function claimAccount(hall: Hall, seat: Seat, entry: Entry): Promise<void> {
  const identity = await hall.records.identify(entry.accessToken)
  if (identity.kind === 'player') seat.claim?.(identity.userId)
  else if (identity.kind === 'unanswered') seat.claim?.(identity.later())
}

async function accountLater(hall: Hall, { accessToken }: Entry): Promise<string | null> {
  const identity = await hall.records.identify(accessToken)
  if (identity.kind === 'unanswered') return identity.later()
  return identity.kind === 'player' ? identity.userId : null
}

type Proof = Pick<Entry, 'reconnectToken' | 'accessToken' | 'guestId'>

async function personOf(hall: Hall, { accessToken, guestId }: Proof) {
  const identity = await hall.records.identify(accessToken)
  // The error must not be "unknown player", because the page would then forget its seat.
  demand(identity.kind !== 'unanswered', 'serverBusy')
  return { userId: identity.kind === 'player' ? identity.userId : null, guest: hashGuest(guestId) }
}

/** Checks whether a player has a seat in the room, without binding it. Throws if not. */
export async function demandOwnSeat(hall: Hall, room: Room, proof: Proof) {
  const hash = hashToken(proof.reconnectToken ?? '')
  if (peopleOf(room).some(({ tokens }) => tokens.includes(hash))) return
  demand(seatOf(room, await personOf(hall, proof)), room.expiredTokens.includes(hash) ? 'tokenExpired' : 'tokenUnknown')
}

function enter(link: Link, room: Room, takeSeat: () => Seat) {
  const { held } = link
  demandFreeToEnter(link, room)
  const seat = takeSeat()
  bind(link, room, seat)
  vacate(held, room)
  return seatReply(room, seat)
}

export function selectSeat({ room, seat }: Held, { targetSeatId }: { targetSeatId: SeatId }) {
  moveSeat(room, seat, targetSeatId)
  return seatReply(room, seat)
}

export function setReady(
  { room, seat }: Held,
  { ready, fillsSeats = false }: { ready: boolean; fillsSeats?: boolean },
) {
  demand(!room.match, 'lobbyOver')
  seat.ready = ready
  seat.fillsSeats = fillsSeats
  room.changed()
}

function demandStart({ room, seat }: Held): void {
  demand(!room.match, 'alreadyStarted')
  demand(room.host === seat.id, 'hostStarts')
}

export function start(held: Held) {
  demandStart(held)
  const seats = seatsShown(held.room)
  demand(seats.length === SEATS.length, 'fourPlayers')
  demand(
    seats.every((seat) => seat.ready),
    'allReady',
  )
  fillSeats(held.room)
  startMatch(held.room)
}

export function startWithComputers(held: Held) {
  demandStart(held)
  const { room, seat } = held
  seat.ready = true
  fillSeats(room)
  startMatch(room)
}

/**
 * Frees the seat of a player who has joined another table. During a match, the seat is freed only if the request names
 * the page. In that case the player has left for good, but the page was disconnected and could not send the request
 * earlier.
 */
export function giveUpSeat(room: Room | undefined, reconnectToken: string, page: string | undefined) {
  if (!room || (room.match && page === undefined)) return
  const hash = hashToken(reconnectToken)
  const isGone = ({ link }: Seat) => !link || (page !== undefined && link.page === page)
  const seat = peopleOf(room).find((one) => isGone(one) && one.tokens.includes(hash))
  if (seat) leave({ room, seat })
}

export function leave({ room, seat }: Held) {
  if (seat.link) seat.link.held = null
  seat.link = null
  seat.tokens = []
  if (!room.match) {
    freeSeat(room, seat)
  } else {
    seat.hasLeft = true
    if (room.overAtMs !== null) keepVote(room, seat.id, 'left')
    // If the player was already disconnected, the time of the disconnect counts. Leaving is free if the server itself
    // was down.
    seat.drop ??= newDrop(room)
    if (isRunning(room)) takeOver(room, seat)
    if (!seat.drop.isCounted) countAsLeaving(room, seat)
    if (room.host === seat.id) passHostMark(room)
  }
  room.changed()
}
