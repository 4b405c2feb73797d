import {
  createMatch,
  type MatchEvent,
  type MatchUpdate,
  nextMatchDeadline,
  updateMatch,
} from '../../src/engine/match/match'
import { ROOM_MATCH } from '../../src/engine/match/matchSettings'
import type { MatchRefusal } from '../../src/engine/match/matchState'
import { isMatchOver } from '../../src/engine/rules/lifelines'
import type { SeatId } from '../../src/engine/rules/seats'
import { isAway, isRunning, peopleOf, type Room, type Seat, seatsOf } from './room'

export function startMatch(room: Room): void {
  const { house } = room
  const isComputer = (id: SeatId) => room.seats[id]?.isComputer ?? true
  const computers = { P1: isComputer('P1'), P2: isComputer('P2'), P3: isComputer('P3'), P4: isComputer('P4') }
  const { clockScale, matchScale } = house.settings
  const settings = { ...ROOM_MATCH, clockScale: clockScale * matchScale }
  const created = createMatch(settings, computers, { now: house.now(), random: house.random })
  room.record.matchStarted(seatRecords(seatsOf(room)))
  take(room, created)
  room.changed()
}

async function seatRecords(seats: Seat[]) {
  await Promise.all(seats.map(({ identified }) => identified))
  return seats.map((seat) => ({ seat_id: seat.id, user_id: seat.userId, is_bot: seat.isComputer }))
}

/** Tells the match something; a refused wish changes nothing. */
export function tellMatch(room: Room, event: MatchEvent): MatchRefusal | null {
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

/** Pages ask for their reward as soon as they see the end, so the backend has to know of it before them. */
function endMatch(room: Room): void {
  const { match } = room
  if (!match || room.overAtMs !== null) return
  const { A, B } = match.lifelines
  const isAbandoned = match.ending === 'abandoned'
  room.overAtMs = room.house.now()
  room.isHeldBack = true
  const result = {
    abandoned: isAbandoned,
    hands_played: match.handResult ? match.handNumber : match.handNumber - 1,
    winner_team: isAbandoned || A === B ? null : A > B ? ('A' as const) : ('B' as const),
    lifelines_a: A,
    lifelines_b: B,
  }
  void room.record.matchEnded(result).then(() => {
    room.isHeldBack = false
    room.changed()
  })
}

/** A drop counts against its person only while cards are on the table. */
export function isHandRunning(room: Room): boolean {
  return isRunning(room) && room.match?.phase !== 'SCORECARD'
}

/** The match goes on as soon as everybody who is there is ready for it, and at the latest on its own clock. */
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

/** Whoever is on the way from one page to the next is waited for, too. */
function isEverybodyAt(room: Room, handNumber: number, mark: 'readHand' | 'seenHand'): boolean {
  const present = peopleOf(room).filter((seat) => !isAway(room, seat))
  return present.length > 0 && present.every((seat) => seat[mark] === handNumber)
}
