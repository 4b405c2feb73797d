import { SEATS, type SeatId, teamIdOfSeat } from '../../src/engine/rules/seats'
import { privateMatchState, publicMatchFields } from '../../src/engine/wire/matchSnapshots'
import type {
  RoomPlayer,
  RoomPrivateSnapshot,
  RoomPublicSnapshot,
  RoomRematch,
} from '../../src/engine/wire/roomSnapshots'
import { awaitedGuests, seatsShown } from './reunion'
import { freeSeatsOf, isAway, isHeldNoLonger, peopleOf, type Room, type Seat, type SeatCards, voteEndOf } from './room'
import { textFrame } from './textFrame'

export function privateState({ match }: Room, seat: SeatId): RoomPrivateSnapshot {
  return match ? privateMatchState(match, seat) : { selfPlayerId: seat, hand: [] }
}

/** Returns the cards of a seat as JSON. Most changes do not affect them, so the result is cached. */
function cardsOf(room: Room, seat: Seat): SeatCards | null {
  const { match } = room
  if (!match) return null
  const { hands, offers, trump, trick } = match
  // The owner of a hidden trump can see closed cards in a complete trick.
  const seesFullTrick = trump?.owner === seat.id && trick.length === 4
  const source = [hands[seat.id], offers[seat.id], trump, seesFullTrick && trick]
  if (!seat.cards || source.some((part, i) => part !== seat.cards?.source[i])) {
    const state = privateMatchState(match, seat.id)
    seat.cards = { text: JSON.stringify(state), handSize: state.hand.length, source }
  }
  return seat.cards
}

function player(room: Room, seat: Seat): RoomPlayer {
  const { id, displayName, ready, isComputer, isTakenOver, hasLeft, userId, drop } = seat
  const isGone = isAway(room, seat)
  return {
    playerId: id,
    displayName,
    teamId: teamIdOfSeat(id),
    ready,
    isBot: isComputer,
    botTookOver: isTakenOver,
    ...(room.match && (hasLeft || isHeldNoLonger(room, seat)) && { hasLeft: true }),
    connected: !isGone,
    handSize: cardsOf(room, seat)?.handSize ?? 0,
    ...(userId && { authUserId: userId }),
    ...(seat.isUnnamed && { isUnnamed: true }),
    // Pages use the time for a countdown, which is not shown for players who have left for good.
    ...(isGone && drop && (isTakenOver || !hasLeft) && { droppedAtMs: drop.atMs }),
  }
}

/** Returns the votes on a rematch. Bots always agree, except for bots that only play for a disconnected human. */
function rematch(room: Room): RoomRematch {
  const { seats, votes, firstVoteAtMs, successor, hasSuccessorBegun } = room
  const freeSeats = freeSeatsOf(room)
  const voteOf = (id: SeatId) => {
    const seat = seats[id]
    if (!seat || seat.isComputer || freeSeats.includes(id)) return 'confirmed'
    return votes[id] ?? (seat.hasLeft ? 'left' : 'idle')
  }
  const [P1, P2, P3, P4] = SEATS.map(voteOf)
  return {
    votes: { P1, P2, P3, P4 },
    ...(firstVoteAtMs !== null && { endsAtMs: voteEndOf(room) }),
    ...(freeSeats.length > 0 && { freeSeats }),
    ...(successor && { roomCode: successor }),
    ...(hasSuccessorBegun && { hasBegun: true }),
  }
}

/** Increases the revision if anything has changed since the last snapshot. */
function countChanges(room: Room): void {
  if (room.isHeldBack) return
  const { match, published } = room
  const about = JSON.stringify({
    roomId: room.code,
    hostPlayerId: room.host,
    players: seatsShown(room).map((seat) => player(room, seat)),
    ...(room.overAtMs !== null && match?.ending !== 'abandoned' && { rematch: rematch(room) }),
    // Only `abandoned` prevents pages from opening the table. The phase `CLOSED` is not enough, because it also occurs
    // between two hands.
    ...(!match && (room.isClosed ? { phase: 'CLOSED', abandoned: true } : { phase: 'LOBBY' })),
    ...(!match && { handNumber: 1 }),
    ...(!match && room.reunion?.beginsByItself && { awaits: awaitedGuests(room).map((guest) => guest.displayName) }),
    ...(!match && room.seats[room.host]?.fillsSeats && { fillsSeats: true }),
  })
  if (match === published.match && about === published.about) return
  room.published = { match, about, revision: published.revision + 1 }
}

/** Returns the public state as JSON. */
function publicText({ house, published }: Room): string {
  const { match, about, revision } = published
  const course = match ? `${publicMatchFields(match)},` : ''
  return `{"revision":${revision},"serverTimeMs":${house.now()},${course}${about.slice(1)}`
}

/**
 * Returns the public state. For players without a seat, it contains neither the accounts nor the code of the next room.
 */
export function publicStateText(room: Room, isForStranger: boolean): string {
  countChanges(room)
  room.house.keep(room)
  const text = publicText(room)
  if (!isForStranger) return text
  const { rematch: _, ...snapshot }: RoomPublicSnapshot = JSON.parse(text)
  return JSON.stringify({ ...snapshot, players: snapshot.players.map(({ authUserId: _, ...shown }) => shown) })
}

/**
 * Sends the chat messages that a page has not received. A new connection gets all saved ones, because messages may have
 * been lost before the disconnect. Pages ignore those that they already have.
 */
export function tellChats({ chats, chatCount }: Room, { link, told }: Seat): void {
  if (!link || link.isBehind || told.chatId === chatCount) return
  for (const { chatId, frame } of chats) if (chatId > told.chatId) link.sendFrame(frame)
  told.chatId = chatCount
}

/**
 * Sends every page the state that it has not received yet. The player's own cards come first, so that no card on the
 * table is ever missing from the hand. Slow pages are updated less often.
 */
export function publish(room: Room): void {
  countChanges(room)
  room.house.keep(room)
  if (room.isHeldBack) return
  let frame: Buffer | null = null
  for (const seat of peopleOf(room)) {
    const { link, told } = seat
    if (!link || link.isBehind) continue
    const cards = cardsOf(room, seat)
    if (cards && cards.text !== told.cards?.text) {
      link.sendFrame(textFrame(`{"type":"PLAYER_PRIVATE_STATE","privateSnapshot":${cards.text}}`))
    }
    told.cards = cards
    tellChats(room, seat)
    if (told.revision === room.published.revision) continue
    if (told.revision === 0 && room.voiceDisabled) {
      link.send({ type: 'ROOM_VOICE_DISABLED_BY_HOST', ...room.voiceDisabled })
    }
    told.revision = room.published.revision
    // The frame is created once and shared by all pages.
    frame ??= textFrame(`{"type":"ROOM_STATE","publicSnapshot":${publicText(room)}}`)
    link.sendFrame(frame)
  }
}
