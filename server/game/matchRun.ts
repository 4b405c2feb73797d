import {
  createMatch,
  type MatchEvent,
  type MatchUpdate,
  nextMatchDeadline,
  updateMatch,
} from '../../src/engine/match/match'
import { ROOM_MATCH } from '../../src/engine/match/matchSettings'
import type { MatchRefusal } from '../../src/engine/match/matchState'
import { postponeMatch } from '../../src/engine/match/postponeMatch'
import { isMatchOver } from '../../src/engine/rules/lifelines'
import type { SeatId } from '../../src/engine/rules/seats'
import { isAwaited, isAway, isRunning, matchClockScale, peopleOf, type Room, seatsOf } from './room'

/** Returns who sits where, in the format of the backend. */
export async function seatRecords(room: Room) {
  const seats = seatsOf(room)
  await Promise.all(seats.map(({ identified }) => identified))
  return seats.map((seat) => ({ seat_id: seat.id, user_id: seat.userId, is_bot: seat.isComputer }))
}

export function startMatch(room: Room): void {
  const { house } = room
  const isComputer = (id: SeatId) => room.seats[id]?.isComputer ?? true
  const computers = { P1: isComputer('P1'), P2: isComputer('P2'), P3: isComputer('P3'), P4: isComputer('P4') }
  const settings = { ...ROOM_MATCH, begin: house.settings.begin, clockScale: matchClockScale(house) }
  const created = createMatch(settings, computers, { now: house.now(), random: house.random })
  room.record.matchStarted(() => seatRecords(room))
  take(room, created)
  room.changed()
}

/** Ends the pause after a restart, once all players are back or one of them makes a move. */
export function endWait(room: Room): void {
  const { match, waitsUntilMs, house } = room
  if (waitsUntilMs === null) return
  if (match) room.match = postponeMatch(match, Math.min(0, house.now() - waitsUntilMs))
  room.waitsUntilMs = null
  // From now on leaving may cost coins again. It was free during the pause, because nobody could play.
  room.record.handIsPlayed(isHandRunning(room))
}

/** Applies an event to the match. Returns the error code if the move is not allowed. */
export function tellMatch(room: Room, event: MatchEvent): MatchRefusal | null {
  if (event.kind !== 'seatHeldBy') endWait(room)
  if (!room.match) return 'movedOn'
  const update = updateMatch(room.match, event, { now: room.house.now(), random: room.house.random })
  if (!update.refusal) take(room, update)
  return update.refusal
}

function take(room: Room, { match, effects }: MatchUpdate): void {
  room.match = match
  for (const effect of effects) {
    if (effect.kind === 'handStarted') room.record.handIsPlayed(true)
    else if (effect.kind === 'handScored') room.record.handIsPlayed(false)
    else if (effect.kind === 'matchOver') endMatch(room)
  }
}

export function abandonMatch(room: Room): void {
  tellMatch(room, { kind: 'abandon' })
  endMatch(room)
}

/** Stores the result in the backend before the pages see it, because they claim their rewards at once. */
function endMatch(room: Room): void {
  const { match } = room
  if (!match || room.overAtMs !== null) return
  const { A, B } = match.lifelines
  const isAbandoned = match.ending === 'abandoned'
  room.overAtMs = room.house.now()
  const result = {
    abandoned: isAbandoned,
    hands_played: match.handResult ? match.handNumber : match.handNumber - 1,
    winner_team: isAbandoned || A === B ? null : A > B ? ('A' as const) : ('B' as const),
    lifelines_a: A,
    lifelines_b: B,
    stayed: peopleOf(room).flatMap(({ id, hasLeft }) => (hasLeft ? [] : [id])),
  }
  holdBack(room, room.record.matchEnded(result))
}

/** Sends no snapshots until the result is stored. */
export function holdBack(room: Room, stored: Promise<void>): void {
  room.isHeldBack = true
  void stored.then(() => {
    room.isHeldBack = false
    room.changed()
  })
}

/** True while a hand is being played. A disconnect counts against the player only during a hand. */
export function isHandRunning(room: Room): boolean {
  return isRunning(room) && room.match?.phase !== 'SCORECARD'
}

/** Continues the match when all connected players are ready, or when its timer ends. */
export function runMatch(room: Room): void {
  for (;;) {
    const { match } = room
    if (!match || match.ending) return
    const deadline = nextMatchDeadline(match)
    if (deadline !== null && deadline <= room.house.now()) {
      tellMatch(room, { kind: 'tick' })
      continue
    }
    const isScorecard = match.phase === 'SCORECARD'
    if (isScorecard ? isMatchOver(match.lifelines) : match.phase !== 'DEAL_FIRST_4') return
    if (!isEverybodyAt(room, match.handNumber, isScorecard ? 'readHand' : 'seenHand')) return
    const refusal = tellMatch(room, { kind: isScorecard ? 'skipScorecard' : 'tablesReady' })
    if (refusal) return
  }
}

/**
 * True if all players have confirmed this hand. Players whose page is loading, and players who are expected back after
 * a restart, have to confirm it as well.
 */
function isEverybodyAt(room: Room, handNumber: number, mark: 'readHand' | 'seenHand'): boolean {
  const present = peopleOf(room).filter((seat) => isAwaited(seat) || !isAway(room, seat))
  return present.length > 0 && present.every((seat) => seat[mark] === handNumber)
}
