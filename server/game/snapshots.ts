import { teamIdOfSeat } from '../../src/engine/rules/seats'
import { privateMatchState, publicMatchState } from '../../src/engine/wire/matchSnapshots'
import type { RoomPlayer, RoomPrivateSnapshot, RoomPublicSnapshot } from '../../src/engine/wire/roomSnapshots'
import { peopleOf, type Room, type Seat, scaled, seatsOf } from './room'

/** A shorter gap is a page that gives way to the next one. */
export const AWAY_MS = 3000

function player(room: Room, seat: Seat): RoomPlayer {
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
    handSize: room.match ? privateState(room, seat).hand.length : 0,
    ...(userId && { authUserId: userId }),
    ...(isAway && { droppedAtMs: drop.atMs }),
  }
}

export function privateState(room: Room, seat: Seat): RoomPrivateSnapshot {
  return room.match ? privateMatchState(room.match, seat.id) : { selfPlayerId: seat.id, hand: [] }
}

function publicState(room: Room): Omit<RoomPublicSnapshot, 'revision'> {
  const lobby = { phase: room.isClosed ? 'CLOSED' : 'LOBBY', handNumber: 1 } as const
  return {
    roomId: room.code,
    hostPlayerId: room.host,
    ...(room.match ? publicMatchState(room.match) : lobby),
    players: seatsOf(room).map((seat) => player(room, seat)),
  }
}

/** Whatever has changed in the room counts as one revision. */
function refresh(room: Room): void {
  if (room.isHeldBack) return
  const state = JSON.stringify(publicState(room))
  if (state !== room.published.state) room.published = { state, revision: room.published.revision + 1 }
}

/** The public state as JSON text; strangers do not learn whose accounts sit there. */
export function publicStateText(room: Room, isForStranger = false): string {
  refresh(room)
  const { state, revision } = room.published
  if (!isForStranger) return `{"revision":${revision},${state.slice(1)}`
  const snapshot: RoomPublicSnapshot = { revision, ...JSON.parse(state) }
  const players = snapshot.players.map(({ authUserId: _, ...shown }) => shown)
  return JSON.stringify({ ...snapshot, players })
}

/** Sends every page what it does not know yet: its own cards first, so that it never misses one that the table shows. */
export function publish(room: Room): void {
  if (room.isHeldBack) return
  const text = `{"type":"ROOM_STATE","publicSnapshot":${publicStateText(room)}}`
  const waiting = peopleOf(room).filter((seat) => seat.link)
  for (const { id, link, told } of waiting) {
    const own = room.match ? JSON.stringify(privateMatchState(room.match, id)) : ''
    if (own === told.privateState) continue
    told.privateState = own
    link?.sendText(`{"type":"PLAYER_PRIVATE_STATE","privateSnapshot":${own}}`)
  }
  for (const { link, told } of waiting) {
    if (told.revision === room.published.revision) continue
    if (told.revision === 0 && room.voiceDisabled) {
      link?.send({ type: 'ROOM_VOICE_DISABLED_BY_HOST', ...room.voiceDisabled })
    }
    told.revision = room.published.revision
    link?.sendText(text)
  }
}
