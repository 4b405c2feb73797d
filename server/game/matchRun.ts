import {
  createMatch,
  type MatchEvent,
  type MatchUpdate,
  nextMatchDeadline,
  updateMatch,
} from '../../src/engine/match/match'
import { type MatchSettings, ONLINE_MATCH_SETTINGS } from '../../src/engine/match/matchSettings'
import type { MoveError } from '../../src/engine/match/matchState'
import { postponeMatch } from '../../src/engine/match/postponeMatch'
import { isMatchOver } from '../../src/engine/rules/lifelines'
import type { SeatId } from '../../src/engine/rules/seats'
import {
  humansOf,
  isAway,
  isExpectedBack,
  isReplaceable,
  isRunning,
  type Room,
  type Seat,
  type ServerContext,
  seatsOf,
} from './room'

/** Returns the account or bot on each seat, in the format of the backend. Waits until all accounts are known. */
export async function seatRecords(room: Room) {
  const seats = seatsOf(room)
  await Promise.all(seats.map(({ identified }) => identified))
  return seats.map((seat) => ({ seat_id: seat.id, user_id: seat.userId, is_bot: seat.isBot }))
}

/** Returns the settings of all matches on this server, including those that an earlier process has started. */
export function matchSettings({ settings }: ServerContext): MatchSettings {
  const { begin, clockScale, matchScale } = settings
  return { ...ONLINE_MATCH_SETTINGS, begin, clockScale: clockScale * matchScale }
}

export function startMatch(room: Room): void {
  const { context } = room
  // Until their players return, bots play on the seats that nobody has waited for. Players who were ready, but have been
  // away for long, do not know about the match either.
  const absentSeats = humansOf(room).filter((seat) => isReplaceable(room, seat))
  for (const seat of absentSeats) Object.assign(seat, { isTakenOver: true, ready: false })
  const isBot = (id: SeatId) => room.seats[id]?.isBot !== false || room.seats[id].isTakenOver
  const bots = { P1: isBot('P1'), P2: isBot('P2'), P3: isBot('P3'), P4: isBot('P4') }
  const newMatch = createMatch(matchSettings(context), bots, { now: context.now(), random: context.random })
  room.record.matchStarted(() => seatRecords(room))
  adoptMatchUpdate(room, newMatch)
  room.changed()
}

/** Ends the pause after a restart, once all players are back or one of them makes a move. */
export function endRestartPause(room: Room): void {
  const { match, waitsUntilMs, context } = room
  if (waitsUntilMs === null) return
  if (match) room.match = postponeMatch(match, Math.min(0, context.now() - waitsUntilMs))
  room.waitsUntilMs = null
  // From now on leaving may cost coins again. It was free during the pause, because nobody could play.
  room.record.setHandRunning(isHandRunning(room))
}

/** Applies an event to the match. Returns the error code if the move is not allowed. */
export function applyToMatch(room: Room, event: MatchEvent): MoveError | null {
  if (event.kind !== 'seatHeldBy') endRestartPause(room)
  if (!room.match) return 'movedOn'
  const update = updateMatch(room.match, event, { now: room.context.now(), random: room.context.random })
  if (!update.error) adoptMatchUpdate(room, update)
  return update.error
}

function adoptMatchUpdate(room: Room, { match, effects }: MatchUpdate): void {
  room.match = match
  for (const effect of effects) {
    if (effect.kind === 'handStarted') room.record.setHandRunning(true)
    else if (effect.kind === 'handScored') room.record.setHandRunning(false)
    else if (effect.kind === 'matchOver') endMatch(room)
  }
}

export function abandonMatch(room: Room): void {
  applyToMatch(room, { kind: 'abandon' })
  endMatch(room)
}

/** False for players who have left for good, and for those without whom the match began and who never came. */
const hasTakenPart = ({ hasLeft, ready, seenHand }: Seat) => !hasLeft && (ready || seenHand > 0)

/** Stores the result in the backend before the players see it, because their pages claim the rewards at once. */
function endMatch(room: Room): void {
  const { match } = room
  if (!match || room.overAtMs !== null) return
  const { A, B } = match.lifelines
  const isAbandoned = match.ending === 'abandoned'
  room.overAtMs = room.context.now()
  const result = {
    abandoned: isAbandoned,
    hands_played: match.handResult ? match.handNumber : match.handNumber - 1,
    winner_team: isAbandoned || A === B ? null : A > B ? ('A' as const) : ('B' as const),
    lifelines_a: A,
    lifelines_b: B,
    stayed: humansOf(room)
      .filter(hasTakenPart)
      .map(({ id }) => id),
  }
  delaySnapshots(room, room.record.matchEnded(result))
}

/** Sends no snapshots until the result is stored. */
export function delaySnapshots(room: Room, stored: Promise<void>): void {
  room.isResultPending = true
  void stored.then(() => {
    room.isResultPending = false
    room.changed()
  })
}

/** True while a hand is being played. A disconnect counts against the player only during a hand. */
export function isHandRunning(room: Room): boolean {
  return isRunning(room) && room.match?.phase !== 'SCORECARD'
}

/** Continues the match when all connected players are ready, or when its timer ends. */
export function advanceMatch(room: Room): void {
  for (;;) {
    const { match } = room
    if (!match || match.ending) return
    const deadline = nextMatchDeadline(match)
    if (deadline !== null && deadline <= room.context.now()) {
      applyToMatch(room, { kind: 'tick' })
      continue
    }
    const isScorecard = match.phase === 'SCORECARD'
    if (isScorecard ? isMatchOver(match.lifelines) : match.phase !== 'DEAL_FIRST_4') return
    if (!haveAllHumansReached(room, match.handNumber, isScorecard ? 'readHand' : 'seenHand')) return
    const error = applyToMatch(room, { kind: isScorecard ? 'skipScorecard' : 'tablesReady' })
    if (error) return
  }
}

/**
 * True if all human players have seen the cards of this hand (`seenHand`) or closed its scorecard (`readHand`).
 * Disconnected players are ignored, unless they may just be loading a page or are expected back after a restart.
 */
function haveAllHumansReached(room: Room, handNumber: number, handField: 'readHand' | 'seenHand'): boolean {
  const presentSeats = humansOf(room).filter((seat) => isExpectedBack(seat) || !isAway(room, seat))
  return presentSeats.length > 0 && presentSeats.every((seat) => seat[handField] === handNumber)
}
