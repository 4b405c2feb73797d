import { SEATS, type SeatId } from '../../src/engine/rules/seats'
import { ROOM_CODE_PATTERN } from '../../src/engine/wire/roomCode'
import { handleDisconnect } from './disconnects'
import { startMatch } from './matchRun'
import {
  findSeatWithNewFriend,
  isAtOtherTable,
  leaveForOtherTable,
  leaveOtherDevices,
  type OwnSeat,
} from './otherTables'
import { displayedSeats } from './rematchLobby'
import { ensure, RequestError } from './requestError'
import {
  type ClientConnection,
  humansOf,
  isReplaceable,
  isRunning,
  type Room,
  type Seat,
  type SeatedPlayer,
} from './room'
import { claimNewRoom } from './rooms/claimRoom'
import { findOrClaimRoom, findRoom } from './rooms/findRoom'
import type { RoomRegistry } from './rooms/roomRegistry'
import {
  bindSeat,
  ensureNotOutdated,
  ensureNotReplaced,
  ensureNotSeated,
  existingSeat,
  fillSeats,
  findSeat,
  freePreviousSeat,
  isGuest,
  type JoiningPlayer,
  joinFreeSeat,
  joinSeat,
  linkGuestAccount,
  moveSeat,
  normalizeDisplayName,
  returnByToken,
  returnToSeat,
  seatPlayer,
  seatReply,
} from './seating'
import { hashToken } from './seatTokens'

type JoinFields = {
  roomId: string
  playerId?: SeatId
  displayName: string
  accessToken?: string
  guestId?: string
  reconnectToken?: string
  renames?: boolean
  page?: string
  returns?: boolean
  ownSeat?: OwnSeat
}

/**
 * Throws if a page joins by itself although its player has gone elsewhere since: to another table, or to another page of
 * this one. Called right before the player gets the seat.
 */
function ensureStillWanted(
  registry: RoomRegistry,
  connection: ClientConnection,
  player: JoiningPlayer,
  { roomId, returns, ownSeat }: JoinFields,
): void {
  if (!returns) return
  ensure(!player.pendingUserId, 'serverBusy')
  ensure(!isAtOtherTable(registry, roomId, { ...player, ownSeat }), 'joinedElsewhere')
  const room = registry.rooms.get(roomId)
  const seat = room && findSeat(room, player)
  if (seat) ensureNotReplaced(connection, seat)
}

const hashGuest = (guestId: string | undefined) => (guestId === undefined ? null : hashToken(guestId))

async function identifyJoiningPlayer(
  registry: RoomRegistry,
  { displayName, accessToken, guestId }: JoinFields,
): Promise<JoiningPlayer> {
  const identity = await registry.records.identify(accessToken)
  ensure(identity.kind !== 'refused', 'badAccessToken')
  return {
    displayName: normalizeDisplayName(displayName),
    userId: identity.kind === 'player' ? identity.userId : null,
    guest: hashGuest(guestId),
    pendingUserId: identity.kind === 'unanswered' ? identity.later() : undefined,
  }
}

export async function createRoom(registry: RoomRegistry, connection: ClientConnection, entry: JoinFields) {
  connection.page = entry.page
  ensure(ROOM_CODE_PATTERN.test(entry.roomId), 'invalidRequest')
  ensureNotSeated(connection, registry.rooms.get(entry.roomId) ?? null)
  const joiningPlayer = await identifyJoiningPlayer(registry, entry)
  // The player's first request may still be waiting for the backend, over a connection that is lost by now.
  await registry.creations.get(entry.roomId)?.catch(() => {})
  // The room exists already if the reply to the player's first request was lost.
  const existingRoom = registry.rooms.get(entry.roomId)
  const existing = existingRoom && !existingRoom.match && existingSeat(existingRoom, connection, joiningPlayer)
  if (existing)
    return moveToRoom(registry, connection, existingRoom, entry, () =>
      returnToSeat(existingRoom, connection, existing, joiningPlayer),
    )
  ensureStillWanted(registry, connection, joiningPlayer, entry)
  const creation = claimNewRoom(registry, entry.roomId, joiningPlayer.userId, connection).then((room) =>
    moveToRoom(registry, connection, room, entry, () => seatPlayer(room, 'P1', joiningPlayer)),
  )
  registry.creations.set(entry.roomId, creation)
  return creation.finally(() => registry.creations.delete(entry.roomId))
}

export async function joinRoom(registry: RoomRegistry, connection: ClientConnection, entry: JoinFields) {
  const { reconnectToken, page } = entry
  connection.page = page
  if (reconnectToken === undefined) return joinAsNewcomer(registry, connection, entry)
  const room = findRoom(registry, entry.roomId, connection)
  try {
    return rejoinByToken(registry, connection, room, { ...entry, reconnectToken })
  } catch (error) {
    return rejoinByIdentity(registry, connection, entry, error)
  }
}

function rejoinByToken(
  registry: RoomRegistry,
  connection: ClientConnection,
  room: Room,
  entry: JoinFields & { reconnectToken: string },
) {
  const reply = takeSeatInRoom(connection, room, entry, () => {
    const seat = returnByToken(room, connection, entry)
    if (entry.renames) seat.displayName = normalizeDisplayName(entry.displayName)
    if (seat.claim) void claimSeatForAccount(registry, seat, entry)
    else if (isGuest(seat) && !room.match && entry.accessToken) {
      seat.displayName = normalizeDisplayName(entry.displayName)
      linkGuestAccount(room, seat, findAccountLater(registry, entry))
    }
    return seat
  })
  // Players who return to a table lose their seats at others, for example on another device. A page that reconnects by
  // itself must not cause this, unless its player has just signed in.
  if (!room.match && (!entry.returns || connection.seated?.seat.isUnnamed)) leaveOtherDevices(registry, connection)
  return reply
}

/**
 * Finds the seat by the player's account or guest id. The token may be outdated, because the player has used the seat on
 * another device.
 */
async function rejoinByIdentity(
  registry: RoomRegistry,
  connection: ClientConnection,
  entry: JoinFields,
  tokenError: unknown,
) {
  const identity = await identityOf(registry, entry)
  // The room may have closed while the backend was being called.
  const room = findRoom(registry, entry.roomId, connection)
  const seat = existingSeat(room, connection, identity)
  if (!seat) {
    const hasLostSeat =
      tokenError instanceof RequestError &&
      (tokenError.reason === 'tokenUnknown' || tokenError.reason === 'tokenExpired')
    ensure(!hasLostSeat || !isAtOtherTable(registry, entry.roomId, identity), 'joinedElsewhere')
    throw tokenError
  }
  if (entry.returns) ensureNotReplaced(connection, seat)
  if (entry.renames) seat.displayName = normalizeDisplayName(entry.displayName)
  return takeSeatInRoom(connection, room, entry, () => seat)
}

async function joinAsNewcomer(registry: RoomRegistry, connection: ClientConnection, entry: JoinFields) {
  const { roomId, playerId, ownSeat } = entry
  ensureNotSeated(connection, registry.rooms.get(roomId) ?? null)
  const joiningPlayer = await identifyJoiningPlayer(registry, entry)
  const { requestedRoom, error } = await findOrClaimRoom(registry, roomId, connection).then(
    (room) => ({ requestedRoom: room, error: null }),
    (error: unknown) => ({ requestedRoom: null, error }),
  )
  ensureStillWanted(registry, connection, joiningPlayer, entry)
  const seatWithFriend = findSeatWithNewFriend(registry, roomId, { userId: joiningPlayer.userId, ownSeat })
  const room = seatWithFriend?.room ?? requestedRoom
  if (!room) throw error
  const reply = moveToRoom(registry, connection, room, entry, () => {
    if (!seatWithFriend)
      return playerId
        ? joinSeat(room, connection, joiningPlayer, playerId)
        : joinFreeSeat(room, connection, joiningPlayer)
    ensureNotOutdated(connection, seatWithFriend.seat)
    return seatWithFriend.seat
  })
  if (seatWithFriend) seatWithFriend.seat.missedTable = { code: roomId, token: hashToken(reply.reconnectToken) }
  return reply
}

async function claimSeatForAccount(registry: RoomRegistry, seat: Seat, entry: JoinFields): Promise<void> {
  const identity = await registry.records.identify(entry.accessToken)
  if (identity.kind === 'player') seat.claim?.(identity.userId)
  else if (identity.kind === 'unanswered') seat.claim?.(identity.later())
}

async function findAccountLater(registry: RoomRegistry, { accessToken }: JoinFields): Promise<string | null> {
  const identity = await registry.records.identify(accessToken)
  if (identity.kind === 'unanswered') return identity.later()
  return identity.kind === 'player' ? identity.userId : null
}

type SeatCredentials = Pick<JoinFields, 'reconnectToken' | 'accessToken' | 'guestId'>

async function identityOf(registry: RoomRegistry, { accessToken, guestId }: SeatCredentials) {
  const identity = await registry.records.identify(accessToken)
  // The error must not be "unknown player", because the player's page would then forget the seat. If the access token has
  // expired, the page renews it and repeats the request.
  ensure(identity.kind !== 'unanswered', 'serverBusy')
  ensure(identity.kind !== 'refused', 'badAccessToken')
  return { userId: identity.kind === 'player' ? identity.userId : null, guest: hashGuest(guestId) }
}

/** Throws if the player has no seat in the room. The seat's connection stays the same. */
export async function ensureOwnSeat(registry: RoomRegistry, room: Room, credentials: SeatCredentials) {
  const hash = hashToken(credentials.reconnectToken ?? '')
  if (humansOf(room).some(({ tokens }) => tokens.includes(hash))) return
  ensure(
    findSeat(room, await identityOf(registry, credentials)),
    room.expiredTokens.includes(hash) ? 'tokenExpired' : 'tokenUnknown',
  )
}

function takeSeatInRoom(
  connection: ClientConnection,
  room: Room,
  { guestId }: Pick<JoinFields, 'guestId'>,
  takeSeat: () => Seat,
) {
  const { seated } = connection
  ensureNotSeated(connection, room)
  const seat = takeSeat()
  // The player may have changed devices, and a device has another guest id after its player has signed in. The next room
  // recognises the player by it.
  seat.guest = hashGuest(guestId) ?? seat.guest
  bindSeat(connection, room, seat)
  freePreviousSeat(seated, room)
  return seatReply(room, seat)
}

/** Takes a seat for a player who may have another table, and leaves that one. */
function moveToRoom(
  registry: RoomRegistry,
  connection: ClientConnection,
  room: Room,
  entry: JoinFields,
  takeSeat: () => Seat,
) {
  const reply = takeSeatInRoom(connection, room, entry, takeSeat)
  leaveOtherDevices(registry, connection, entry.ownSeat)
  return reply
}

export function selectSeat({ room, seat }: SeatedPlayer, { targetSeatId }: { targetSeatId: SeatId }) {
  moveSeat(room, seat, targetSeatId)
  return seatReply(room, seat)
}

export function setReady(
  { room, seat }: SeatedPlayer,
  { ready, fillsSeats = false }: { ready: boolean; fillsSeats?: boolean },
) {
  ensure(!room.match, 'lobbyOver')
  seat.ready = ready
  seat.fillsSeats = fillsSeats
  room.changed()
}

function ensureCanStart({ room, seat }: SeatedPlayer): void {
  ensure(!room.match, 'alreadyStarted')
  ensure(room.host === seat.id, 'hostStarts')
}

export function start(seated: SeatedPlayer) {
  ensureCanStart(seated)
  const seats = displayedSeats(seated.room)
  ensure(seats.length === SEATS.length, 'fourPlayers')
  ensure(
    seats.every((seat) => seat.ready || isReplaceable(seated.room, seat)),
    'allReady',
  )
  fillSeats(seated.room)
  startMatch(seated.room)
}

export function startWithBots(seated: SeatedPlayer) {
  ensureCanStart(seated)
  const { room, seat } = seated
  seat.ready = true
  fillSeats(room)
  startMatch(room)
}

type LeaveByToken = { reconnectToken: string; page?: string; guestId?: string; joinedRoomId?: string }

/**
 * Gives up the seat of a player who has joined another table or cancelled joining this one. Players who have seen the
 * cards of a running match keep the seat, unless the request contains `page`, the id of the browser page. Pages send this
 * id only if the player has agreed to leave the match for good. After a match, players keep the seat for the rematch.
 */
export function giveUpSeat(
  registry: RoomRegistry,
  connection: ClientConnection,
  room: Room,
  request: LeaveByToken,
): void {
  const { reconnectToken, page, guestId, joinedRoomId } = request
  const hash = hashToken(reconnectToken)
  const seat = humansOf(room).find(({ tokens }) => tokens.includes(hash))
  if (!seat) return
  const { connection: seatConnection, userId } = seat
  // The request can come from another tab of the device that uses the seat. From an earlier device it counts only if the
  // account has joined the other table.
  const isSameDevice = guestId !== undefined && seat.guest === hashGuest(guestId)
  const joinedRoom = joinedRoomId === undefined ? undefined : registry.rooms.get(joinedRoomId)
  const hasMoved = joinedRoom !== undefined && findSeat(joinedRoom, { userId, guest: null }) !== undefined
  // A late request must not free the seat of a player who has returned since, and got a new token.
  const isSamePage =
    seatConnection === connection ||
    (page !== undefined && seatConnection?.page === page && seat.tokens.at(-1) === hash)
  if (seatConnection && !isSameDevice && !isSamePage && !hasMoved) {
    // The backend may not have confirmed the account at the other table yet.
    const { seated } = connection
    if (seated?.seat.isUnnamed) void seated.seat.identified.then(() => giveUpSeat(registry, connection, room, request))
    return
  }
  const hasJoinedOtherTable = joinedRoomId !== undefined && joinedRoomId !== room.nextRoomCode
  const isFree = !room.match || (isRunning(room) ? seat.seenHand === 0 : hasJoinedOtherTable)
  if (!isFree && page === undefined) {
    if (seatConnection === connection) handleDisconnect(connection)
    return
  }
  leaveForOtherTable({ room, seat }, registry, connection)
}
