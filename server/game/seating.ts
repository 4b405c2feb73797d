import { botNames } from '../../src/engine/rules/botNames'
import { SEATS, type SeatId } from '../../src/engine/rules/seats'
import { DISPLAY_NAME_MAX_LENGTH, normalizeName } from '../../src/engine/wire/displayName'
import { SEAT_ELSEWHERE } from '../../src/engine/wire/serverFrames'
import { expireSeat, freeSeat, handleDisconnect } from './disconnects'
import { applyToMatch } from './matchRun'
import { displayedSeats, findPreviousSeat, isSameHuman, keepHostRole, welcomeExpectedPlayer } from './rematchLobby'
import { ensure, errorFrame, RequestError } from './requestError'
import {
  type ClientConnection,
  humansOf,
  isReplaceable,
  NOTHING_SENT,
  newSeat,
  type Room,
  roomExpiryMs,
  SEAT_HOLD_MS,
  type Seat,
  scaled,
  seatsOf,
} from './room'
import { dropOlderTokens, hashToken, issueToken } from './seatTokens'

/**
 * A player who wants to join. If the backend is down, `userId` is null, and `pendingUserId` resolves to the account
 * once the backend responds.
 */
export type JoiningPlayer = Pick<Seat, 'displayName' | 'userId' | 'guest'> & { pendingUserId?: Promise<string | null> }

/** The order in which free seats are assigned. P1 is the host's seat, so it comes last. */
const JOIN_ORDER: readonly SeatId[] = ['P2', 'P3', 'P4', 'P1']

export function normalizeDisplayName(name: string): string {
  const characters = Array.from(normalizeName(name.replace(/[^\P{Cc}\s]/gu, '')))
  return characters.slice(0, DISPLAY_NAME_MAX_LENGTH).join('').trim() || 'Player'
}

/** Returns the seat's data, with a new token that lets the player return to the seat after a disconnect. */
export function seatReply(room: Room, seat: Seat) {
  const { token, tokens } = issueToken(seat.tokens)
  seat.tokens = tokens
  room.changed()
  return {
    roomId: room.code,
    playerId: seat.id,
    displayName: seat.displayName,
    reconnectToken: token,
    reconnectTokenExpiresAt: new Date(roomExpiryMs(room)).toISOString(),
    serverTimeMs: room.context.now(),
  }
}

/** Binds a seat to a player's connection. If a bot was playing for the player, the bot stops at once. */
export function bindSeat(connection: ClientConnection, room: Room, seat: Seat): void {
  if (connection.seated?.seat !== seat) handleDisconnect(connection)
  if (seat.connection && seat.connection !== connection) {
    seat.connection.seated = null
    // The player has opened the table in another tab or on another device. The old page gets no more snapshots and has
    // to be notified.
    seat.connection.send(errorFrame(SEAT_ELSEWHERE, 'notSeated'))
  }
  connection.seated = { room, seat }
  seat.connection = connection
  seat.disconnect = null
  room.lastActivityAtMs = room.context.now()
  seat.lastSent = { ...NOTHING_SENT }
  if (seat.isTakenOver) {
    seat.isTakenOver = false
    applyToMatch(room, { kind: 'seatHeldBy', seat: seat.id, holder: 'human' })
  }
  room.changed()
}

/**
 * Throws if the player has opened the table in another tab or on another device. A forgotten tab therefore does not
 * take back the seat when it reconnects.
 */
export function ensureNotReplaced(connection: ClientConnection, { connection: currentConnection }: Seat): void {
  const isOther =
    currentConnection?.isOpen && currentConnection.page !== undefined && currentConnection.page !== connection.page
  ensure(!isOther, 'seatElsewhere')
}

/**
 * Throws if the connection has a seat in another room. The only exception is a waiting room without other players,
 * which the player may leave, for example after a cancelled request.
 */
export function ensureNotSeated({ seated }: ClientConnection, room: Room | null): void {
  if (!seated || seated.room === room) return
  const isAlone = !seated.room.match && humansOf(seated.room).length === 1
  ensure(isAlone, 'boundElsewhere')
}

/** Frees the previous seat of a connection if that seat is in another room. */
export function freePreviousSeat(seated: ClientConnection['seated'], room: Room): void {
  if (!seated || seated.room === room) return
  seated.seat.connection = null
  freeSeat(seated.room, seated.seat)
  seated.room.changed()
}

export function seatPlayer(room: Room, id: SeatId, { displayName, userId, guest, pendingUserId }: JoiningPlayer): Seat {
  const seat = {
    ...newSeat(room.context, { id, displayName, userId, isBot: false }),
    ...room.reusableLimiters.shift(),
    guest,
    previousSeat: findPreviousSeat(room, { userId, guest }),
  }
  if (pendingUserId) setAccountLater(room, seat, pendingUserId)
  keepHostRole(room, id, seat)
  welcomeExpectedPlayer(room, seat)
  room.seats[id] = seat
  return seat
}

/** Fills all free seats with bots. */
export function fillSeats(room: Room): void {
  for (const seat of displayedSeats(room)) room.seats[seat.id] = seat
  if (SEATS.every((id) => room.seats[id])) return
  const takenNames = new Set(seatsOf(room).map((seat) => seat.displayName))
  const names = botNames(6, 'Pro', room.context.random).filter((name) => !takenNames.has(name))
  for (const id of SEATS) {
    if (room.seats[id]) continue
    const displayName = names.shift() ?? 'Computer'
    room.seats[id] = newSeat(room.context, { id, displayName, userId: null, isBot: true })
  }
}

function setAccountLater(room: Room, seat: Seat, pendingAccount: Promise<string | null>): void {
  seat.isUnnamed = true
  seat.identified = pendingAccount.then((account) => {
    seat.userId = account
    seat.isUnnamed = false
    room.changed()
  })
}

/**
 * Links the seat of a guest to the account with which the player has signed in since, so that the account gets the
 * rewards. An account that already has a seat in this room is not linked.
 */
export function linkGuestAccount(room: Room, seat: Seat, account: Promise<string | null>): void {
  const isElsewhere = (userId: string | null) =>
    humansOf(room).some((otherSeat) => otherSeat !== seat && otherSeat.userId === userId)
  setAccountLater(
    room,
    seat,
    account.then((userId) => (isElsewhere(userId) ? null : userId)),
  )
}

/**
 * After a restart of the server, waits for the account of a player whom the backend had not identified yet. The page
 * sends its access token again when it reconnects.
 */
export function expectAccountClaim(room: Room, seat: Seat): void {
  const claimedAccount = new Promise<string | null>((resolve) => {
    seat.claim = resolve
    setTimeout(resolve, scaled(room.context, SEAT_HOLD_MS), null).unref()
  })
  setAccountLater(room, seat, claimedAccount)
}

/** Moves a player to another seat. A host stays host. */
export function moveSeat(room: Room, seat: Seat, target: SeatId): void {
  ensure(!room.match, 'lobbyOver')
  if (seat.id === target) return
  ensure(!room.seats[target], 'seatTaken')
  delete room.seats[seat.id]
  if (room.host === seat.id) room.host = target
  else keepHostRole(room, target, seat)
  room.seats[target] = seat
  seat.id = target
  seat.ready = false
  room.changed()
}

function ensureNotStarted({ match }: Room, { pendingUserId }: JoiningPlayer): void {
  // While the backend is down, it is unknown whether the player already has a seat in this match. The error
  // `serverBusy` asks the player to try again.
  ensure(!match, pendingUserId ? 'serverBusy' : 'joinAfterStart')
}

/** Returns the seat of a player by account or guest id, for players without a valid token. */
export function findSeat(room: Room, { userId, guest }: Pick<JoiningPlayer, 'userId' | 'guest'>): Seat | undefined {
  const humans = humansOf(room).filter((seat) => !seat.hasLeft)
  return (
    humans.find((seat) => userId !== null && seat.userId === userId) ??
    humans.find((seat) => guest !== null && seat.guest === guest)
  )
}

/**
 * Throws if the player already uses the seat over a new connection, because this one was lost while the backend was being
 * called. The server may not have noticed that yet.
 */
export function ensureNotOutdated({ isOpen, page, openedAtMs }: ClientConnection, { connection }: Seat): void {
  if (!connection?.isOpen) return
  const isNewer = connection.page !== undefined && connection.page === page && connection.openedAtMs > openedAtMs
  ensure(isOpen && !isNewer, 'seatElsewhere')
}

/** Returns the seat that a joining player already has, for example because the reply to an earlier request was lost. */
export function existingSeat(
  room: Room,
  connection: ClientConnection,
  joiningPlayer: Pick<JoiningPlayer, 'userId' | 'guest'>,
): Seat | undefined {
  const { seated } = connection
  const seat = seated?.room === room && !seated.seat.hasLeft ? seated.seat : findSeat(room, joiningPlayer)
  if (seat) ensureNotOutdated(connection, seat)
  return seat
}

/** True if the player is not signed in. */
export const isGuest = ({ userId, isUnnamed }: Seat) => userId === null && !isUnnamed

/** Called when a player who has a seat joins the room again. */
export function returnToSeat(
  room: Room,
  connection: ClientConnection,
  seat: Seat,
  { displayName, userId, pendingUserId }: JoiningPlayer,
): Seat {
  // An earlier request to leave may still arrive. The token that it contains is no longer valid then.
  if (seat.connection !== connection) seat.tokens = []
  if (isGuest(seat) && !room.match && (userId || pendingUserId))
    linkGuestAccount(room, seat, pendingUserId ?? Promise.resolve(userId))
  seat.displayName = displayName
  return seat
}

/** Returns the seat of the player who has been away the longest, because the others are more likely to return. */
function findReplaceableSeat(room: Room): Seat | undefined {
  const seats = humansOf(room).filter((seat) => isReplaceable(room, seat))
  return seats.sort((a, b) => (a.disconnect?.atMs ?? 0) - (b.disconnect?.atMs ?? 0))[0]
}

export function joinFreeSeat(room: Room, connection: ClientConnection, joiningPlayer: JoiningPlayer): Seat {
  const existing = existingSeat(room, connection, joiningPlayer)
  if (existing) return returnToSeat(room, connection, existing, joiningPlayer)
  ensureNotStarted(room, joiningPlayer)
  const freeSeats = JOIN_ORDER.filter((id) => !room.seats[id])
  const replaceableSeat = freeSeats.length === 0 && findReplaceableSeat(room)
  if (replaceableSeat) {
    expireSeat(room, replaceableSeat)
    freeSeats.push(replaceableSeat.id)
  }
  const awaitedGuests = room.rematchLobby?.guests.filter(({ seat }) => freeSeats.includes(seat)) ?? []
  const seatId =
    awaitedGuests.find((guest) => isSameHuman(guest, joiningPlayer))?.seat ??
    freeSeats.find((id) => !awaitedGuests.some(({ seat }) => seat === id)) ??
    freeSeats[0]
  ensure(seatId, 'roomFull')
  return seatPlayer(room, seatId, joiningPlayer)
}

export function joinSeat(room: Room, connection: ClientConnection, joiningPlayer: JoiningPlayer, id: SeatId): Seat {
  const existing = existingSeat(room, connection, joiningPlayer)
  if (existing?.id === id) return returnToSeat(room, connection, existing, joiningPlayer)
  ensureNotStarted(room, joiningPlayer)
  const isFull = seatsOf(room).length === SEATS.length && !humansOf(room).some((seat) => isReplaceable(room, seat))
  ensure(!isFull || existing, 'roomFull')
  ensure(!room.seats[id], 'seatTaken')
  if (!existing) return seatPlayer(room, id, joiningPlayer)
  moveSeat(room, existing, id)
  return returnToSeat(room, connection, existing, joiningPlayer)
}

type ReturnRequest = { reconnectToken: string; playerId?: SeatId; returns?: boolean }

export function returnByToken(
  room: Room,
  connection: ClientConnection,
  { reconnectToken, playerId: id, returns }: ReturnRequest,
): Seat {
  const hash = hashToken(reconnectToken)
  const seat = humansOf(room).find(({ tokens }) => tokens.includes(hash))
  if (!seat) {
    if (room.expiredTokens.includes(hash)) throw new RequestError('tokenExpired')
    throw new RequestError(id && room.seats[id] ? 'tokenWrong' : 'tokenUnknown')
  }
  if (returns) ensureNotReplaced(connection, seat)
  if (id && id !== seat.id) {
    // The player has changed seats, but the page closed before it had stored the new seat. The request therefore names
    // the old seat.
    ensure(!room.match && !room.seats[id], 'tokenWrong')
    moveSeat(room, seat, id)
  }
  seat.tokens = dropOlderTokens(seat.tokens, hash)
  return seat
}
