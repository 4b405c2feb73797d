import { type SeatId, teamIdOfSeat } from '../../src/engine/rules/seats'
import { privateMatchState, publicMatchState } from '../../src/engine/wire/matchSnapshots'
import type { RoomPlayer, RoomPrivateSnapshot, RoomPublicSnapshot } from '../../src/engine/wire/roomSnapshots'
import { peopleOf, type Room, type Seat, scaled, seatsOf } from './room'

/** A shorter gap is a page that gives way to the next one. */
export const AWAY_MS = 3000

type Hands = Readonly<Partial<Record<SeatId, RoomPrivateSnapshot>>>

export function privateState({ match }: Room, seat: SeatId): RoomPrivateSnapshot {
  return match ? privateMatchState(match, seat) : { selfPlayerId: seat, hand: [] }
}

function handsOf(room: Room): Hands {
  return Object.fromEntries(seatsOf(room).map(({ id }) => [id, privateState(room, id)]))
}

function player(room: Room, seat: Seat, hands: Hands): RoomPlayer {
  const { id, displayName, ready, isComputer, isTakenOver, userId, drop } = seat
  const isAway = drop !== null && room.house.now() >= drop.atMs + scaled(room.house, AWAY_MS)
  return {
    playerId: id,
    displayName,
    teamId: teamIdOfSeat(id),
    ready,
    isBot: isComputer,
    botTookOver: isTakenOver,
    connected: !isAway && !seat.hasLeft,
    handSize: hands[id]?.hand.length ?? 0,
    ...(userId && { authUserId: userId }),
    ...(isAway && { droppedAtMs: drop.atMs }),
  }
}

function publicState(room: Room, hands: Hands): Omit<RoomPublicSnapshot, 'revision'> {
  const lobby = { phase: room.isClosed ? 'CLOSED' : 'LOBBY', handNumber: 1 } as const
  return {
    roomId: room.code,
    hostPlayerId: room.host,
    ...(room.match ? publicMatchState(room.match) : lobby),
    players: seatsOf(room).map((seat) => player(room, seat, hands)),
  }
}

/** The public state as JSON text. Whatever has changed since the last time counts as one revision. */
function publicText(room: Room, hands: Hands): string {
  if (!room.isHeldBack) {
    const state = JSON.stringify(publicState(room, hands))
    if (state !== room.published.state) room.published = { state, revision: room.published.revision + 1 }
  }
  const { state, revision } = room.published
  return `{"revision":${revision},${state.slice(1)}`
}

/** Strangers do not learn whose accounts sit there. */
export function publicStateText(room: Room, isForStranger: boolean): string {
  const text = publicText(room, handsOf(room))
  if (!isForStranger) return text
  const snapshot: RoomPublicSnapshot = JSON.parse(text)
  return JSON.stringify({ ...snapshot, players: snapshot.players.map(({ authUserId: _, ...shown }) => shown) })
}

/** Sends every page what it does not know yet: its own cards first, so that it never misses one that the table shows. */
export function publish(room: Room): void {
  if (room.isHeldBack) return
  const hands = handsOf(room)
  const frame = Buffer.from(`{"type":"ROOM_STATE","publicSnapshot":${publicText(room, hands)}}`)
  for (const { id, link, told } of peopleOf(room)) {
    if (!link) continue
    const own = room.match ? JSON.stringify(hands[id]) : ''
    if (own !== told.privateState) link.sendText(`{"type":"PLAYER_PRIVATE_STATE","privateSnapshot":${own}}`)
    told.privateState = own
    if (told.revision === room.published.revision) continue
    if (told.revision === 0 && room.voiceDisabled) {
      link.send({ type: 'ROOM_VOICE_DISABLED_BY_HOST', ...room.voiceDisabled })
    }
    told.revision = room.published.revision
    link.sendText(frame)
  }
}
