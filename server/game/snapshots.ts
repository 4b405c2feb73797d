import { SEATS, type SeatId, teamIdOfSeat } from '../../src/engine/rules/seats'
import { privateMatchState, publicMatchFields } from '../../src/engine/wire/matchSnapshots'
import type {
  RoomPlayer,
  RoomPrivateSnapshot,
  RoomPublicSnapshot,
  RoomRematch,
} from '../../src/engine/wire/roomSnapshots'
import { displayedSeats, expectedPlayers } from './rematchLobby'
import {
  freeSeatsOf,
  humansOf,
  isAway,
  isReplaceable,
  isSeatHoldOver,
  type Room,
  type Seat,
  type SeatCards,
  voteEndOf,
} from './room'
import { textFrame } from './textFrame'

export function privateState({ match }: Room, seat: SeatId): RoomPrivateSnapshot {
  return match ? privateMatchState(match, seat) : { selfPlayerId: seat, hand: [] }
}

/** Returns the cards of a seat as JSON. Most changes do not affect them, so the result is cached. */
function cachedCardsOf(room: Room, seat: Seat): SeatCards | null {
  const { match } = room
  if (!match) return null
  const { hands, offeredTrumpCards: offers, trump, trick } = match
  // Once all four cards of a trick are played, the owner of the hidden trump card can see those that are face down.
  const seesFullTrick = trump?.owner === seat.id && trick.length === 4
  const source = [hands[seat.id], offers[seat.id], trump, seesFullTrick && trick]
  if (!seat.cards || source.some((part, i) => part !== seat.cards?.source[i])) {
    const state = privateMatchState(match, seat.id)
    seat.cards = { text: JSON.stringify(state), handSize: state.hand.length, source }
  }
  return seat.cards
}

function publicPlayer(room: Room, seat: Seat): RoomPlayer {
  const { id, displayName, ready, isBot, isTakenOver, hasLeft, userId, disconnect, previousSeat } = seat
  const isGone = isAway(room, seat)
  return {
    playerId: id,
    displayName,
    teamId: teamIdOfSeat(id),
    ready,
    isBot,
    botTookOver: isTakenOver,
    ...(room.match && (hasLeft || isSeatHoldOver(room, seat)) && { hasLeft: true }),
    connected: !isGone,
    ...(isReplaceable(room, seat) && { isReplaceable: true }),
    handSize: cachedCardsOf(room, seat)?.handSize ?? 0,
    ...(userId && { authUserId: userId }),
    ...(seat.isUnnamed && { isUnnamed: true }),
    // Clients show a countdown from the time of the disconnect, but not for players who have left for good.
    ...(isGone && disconnect && (isTakenOver || !hasLeft) && { droppedAtMs: disconnect.atMs }),
    ...(previousSeat && { previousSeat }),
  }
}

/** Returns the votes on a rematch. Bots always agree, except for bots that only play for a disconnected human. */
function publicRematch(room: Room): RoomRematch {
  const { seats, votes, firstVoteAtMs, nextRoomCode, hasNextMatchBegun } = room
  const freeSeats = freeSeatsOf(room)
  const voteOf = (id: SeatId) => {
    const seat = seats[id]
    if (!seat || seat.isBot || freeSeats.includes(id)) return 'confirmed'
    return votes[id] ?? (seat.hasLeft ? 'left' : 'idle')
  }
  const [P1, P2, P3, P4] = SEATS.map(voteOf)
  return {
    votes: { P1, P2, P3, P4 },
    ...(firstVoteAtMs !== null && { endsAtMs: voteEndOf(room) }),
    ...(freeSeats.length > 0 && { freeSeats }),
    ...(nextRoomCode && { roomCode: nextRoomCode }),
    ...(hasNextMatchBegun && { hasBegun: true }),
  }
}

/** Increases the revision of the room's public state if that state has changed since the last snapshot. */
function updateRevision(room: Room): void {
  if (room.isResultPending) return
  const { match, published } = room
  const roomJson = JSON.stringify({
    roomId: room.code,
    hostPlayerId: room.host,
    players: displayedSeats(room).map((seat) => publicPlayer(room, seat)),
    ...(room.overAtMs !== null && match?.ending !== 'abandoned' && { rematch: publicRematch(room) }),
    // Without `abandoned`, clients would open the table of a closed room, because the phase `CLOSED` also occurs
    // between two hands.
    ...(!match && (room.isClosed ? { phase: 'CLOSED', abandoned: true } : { phase: 'LOBBY' })),
    ...(!match && { handNumber: 1 }),
    ...(!match &&
      room.rematchLobby?.beginsByItself && { awaits: expectedPlayers(room).map((guest) => guest.displayName) }),
    ...(!match && room.seats[room.host]?.fillsSeats && { fillsSeats: true }),
  })
  if (match === published.match && roomJson === published.roomJson) return
  room.published = { match, roomJson, revision: published.revision + 1 }
}

/** Returns the public state as JSON. */
function serializePublicState({ context, published }: Room): string {
  const { match, roomJson, revision } = published
  const matchFields = match ? `${publicMatchFields(match)},` : ''
  return `{"revision":${revision},"serverTimeMs":${context.now()},${matchFields}${roomJson.slice(1)}`
}

/**
 * Returns the public state. For players without a seat, it contains neither the account ids of the players nor the room
 * codes of the rematch and the previous match.
 */
export function publicStateJson(room: Room, isForStranger: boolean): string {
  updateRevision(room)
  room.context.saveRoom(room)
  const text = serializePublicState(room)
  if (!isForStranger) return text
  const { rematch: _, ...snapshot }: RoomPublicSnapshot = JSON.parse(text)
  const players = snapshot.players.map(({ authUserId: _, previousSeat: __, ...shown }) => shown)
  return JSON.stringify({ ...snapshot, players })
}

/**
 * Sends a player the chat messages that the client has not received yet. A new connection gets all saved messages,
 * because some may have been lost before the disconnect. Clients ignore messages that they already have.
 */
export function sendNewChats({ chats, chatCount }: Room, { connection, lastSent }: Seat): void {
  if (!connection || connection.isBehind || lastSent.chatId === chatCount) return
  for (const { chatId, frame } of chats) if (chatId > lastSent.chatId) connection.sendFrame(frame)
  lastSent.chatId = chatCount
}

/**
 * Sends each player the state that the client has not received yet: first the player's own cards, then the table. In
 * the reverse order, clients would request cards that are already on their way. Clients with a slow connection are
 * updated less often.
 */
export function sendSnapshots(room: Room): void {
  updateRevision(room)
  room.context.saveRoom(room)
  if (room.isResultPending) return
  let frame: Buffer | null = null
  for (const seat of humansOf(room)) {
    const { connection, lastSent } = seat
    if (!connection || connection.isBehind) continue
    const cards = cachedCardsOf(room, seat)
    if (cards && cards.text !== lastSent.cards?.text) {
      connection.sendFrame(textFrame(`{"type":"PLAYER_PRIVATE_STATE","privateSnapshot":${cards.text}}`))
    }
    lastSent.cards = cards
    sendNewChats(room, seat)
    if (lastSent.revision === room.published.revision) continue
    if (lastSent.revision === 0 && room.voiceDisabled) {
      connection.send({ type: 'ROOM_VOICE_DISABLED_BY_HOST', ...room.voiceDisabled })
    }
    lastSent.revision = room.published.revision
    // All players receive the same frame, so it is only serialized for the first one.
    frame ??= textFrame(`{"type":"ROOM_STATE","publicSnapshot":${serializePublicState(room)}}`)
    connection.sendFrame(frame)
  }
}
