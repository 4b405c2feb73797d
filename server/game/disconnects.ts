import { MAX_ABSENCE_SECONDS } from '../../src/engine/wire/absence'
import { abandonMatch, applyToMatch, isHandRunning } from './matchRun'
import {
  AWAY_MS,
  type ClientConnection,
  type Disconnect,
  humansOf,
  isDeserted,
  isReplaceable,
  isRunning,
  type Room,
  SEAT_HOLD_MS,
  type Seat,
  scaled,
  transferHost,
  WAITING_ROOM_SEAT_MS,
} from './room'

const TAKEOVER_MS = 20_000
const ABSENCE_COUNTS_AS_LEAVING_MS = MAX_ABSENCE_SECONDS * 1000
/** Only the newest expired tokens are kept; older ones are reported as unknown. */
const MAX_EXPIRED_TOKENS = 100

/** Marks the player of a closed connection as disconnected, unless the seat already has a newer connection. */
export function handleDisconnect(connection: ClientConnection, isPageHidden = false): void {
  const { seated } = connection
  connection.seated = null
  if (!seated || seated.seat.connection !== connection) return
  seated.seat.connection = null
  seated.seat.disconnect = { ...newDisconnect(seated.room, seated.seat), isPageHidden }
  seated.room.changed()
}

export function newDisconnect(room: Room, { seenHand }: Pick<Seat, 'seenHand'>): Disconnect {
  return {
    atMs: room.context.now(),
    // The server may learn late that a player has left between two hands, or lost the connection there.
    duringHand: isHandRunning(room) && seenHand === room.match?.handNumber,
    isCounted: false,
    leftNoHumans: false,
    expectedSinceMs: null,
    isServerOutage: false,
    isPageHidden: false,
  }
}

export function replaceWithBot(room: Room, seat: Seat): void {
  seat.isTakenOver = true
  applyToMatch(room, { kind: 'seatHeldBy', seat: seat.id, holder: 'bot' })
}

/**
 * Treats an absence as leaving, which costs coins. Leaving is free if nobody else is connected, because the network has
 * failed and nobody was left alone. It is also free for players who may not know about the match: those who have not
 * seen a hand yet, and those who were never ready and have not played.
 */
export function countAsLeaving(room: Room, seat: Seat): void {
  if (seat.disconnect) seat.disconnect = { ...seat.disconnect, isCounted: true }
  const knowsOfMatch = seat.ready && seat.seenHand > 0
  const isSomebodyThere = humansOf(room).some(({ connection }) => connection)
  if (seat.userId && knowsOfMatch && seat.disconnect?.duringHand && isSomebodyThere)
    room.record.seatAbandoned(seat.userId)
}

/** Removes a player from the waiting room. */
export function freeSeat(room: Room, seat: Seat): void {
  if (seat.connection) seat.connection.seated = null
  delete room.seats[seat.id]
  room.reusableLimiters.push({ talk: seat.talk, voiceBytes: seat.voiceBytes })
  room.lastActivityAtMs = room.context.now()
  if (room.host === seat.id) transferHost(room)
}

/** Removes an absent player from the waiting room. The player's page can tell from the token that the seat has expired. */
export function expireSeat(room: Room, seat: Seat): void {
  room.expiredTokens = [...room.expiredTokens, ...seat.tokens].slice(-MAX_EXPIRED_TOKENS)
  freeSeat(room, seat)
}

function updateWaitingRoomDisconnects(room: Room, humans: Seat[]): void {
  const isSomebodyThere = humans.some(({ connection }) => connection)
  for (const seat of humans) {
    const { id, disconnect } = seat
    if (!disconnect) continue
    if (!isSomebodyThere) {
      if (!disconnect.leftNoHumans || disconnect.expectedSinceMs !== null) {
        seat.disconnect = { ...disconnect, leftNoHumans: true, expectedSinceMs: null }
      }
    } else if (disconnect.leftNoHumans) {
      const expectedSinceMs = disconnect.expectedSinceMs ?? room.context.now()
      if (disconnect.expectedSinceMs === null) seat.disconnect = { ...disconnect, expectedSinceMs }
      if (room.host === id && room.context.now() >= expectedSinceMs + scaled(room.context, SEAT_HOLD_MS))
        transferHost(room)
    }
  }
}

export function expireDisconnects(room: Room): void {
  const humans = humansOf(room)
  if (humans.every((seat) => !seat.disconnect)) return
  const now = room.context.now()
  if (!room.match) updateWaitingRoomDisconnects(room, humans)
  const hasPassed = (seat: Seat, ms: number) =>
    seat.disconnect !== null && now >= seat.disconnect.atMs + scaled(room.context, ms)
  for (const seat of humans) {
    if (!room.match) {
      if (hasPassed(seat, WAITING_ROOM_SEAT_MS)) expireSeat(room, seat)
      else if (room.host === seat.id && isReplaceable(room, seat)) transferHost(room)
    } else if (isRunning(room)) {
      if (hasPassed(seat, TAKEOVER_MS) && !seat.isTakenOver) replaceWithBot(room, seat)
      if (hasPassed(seat, ABSENCE_COUNTS_AS_LEAVING_MS) && !seat.disconnect?.isCounted) countAsLeaving(room, seat)
    }
  }
  if (isRunning(room) && isDeserted(room)) abandonMatch(room)
}

/** Returns the times at which the seats of disconnected players change, for example when a bot takes over. */
export function disconnectDeadlines(room: Room): number[] {
  const deadlinesAfter = (atMs: number, delaysMs: number[]) => delaysMs.map((ms) => atMs + scaled(room.context, ms))
  return humansOf(room).flatMap(({ disconnect }) => {
    if (!disconnect) return []
    const returnDeadlines =
      disconnect.expectedSinceMs === null ? [] : deadlinesAfter(disconnect.expectedSinceMs, [SEAT_HOLD_MS])
    return [
      ...deadlinesAfter(disconnect.atMs, [
        AWAY_MS,
        TAKEOVER_MS,
        ABSENCE_COUNTS_AS_LEAVING_MS,
        SEAT_HOLD_MS,
        WAITING_ROOM_SEAT_MS,
      ]),
      ...returnDeadlines,
    ]
  })
}
