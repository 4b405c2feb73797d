import type { Card } from '../rules/cards'
import type { RandomSource } from '../rules/random'
import type { SeatId } from '../rules/seats'
import type { MatchClock, MatchEffect, MatchPhase, MatchState, MatchTask, MatchTimer, SimpleTask } from './matchState'

/** The clock, random source and settings that an update works with. */
export interface UpdateContext {
  /** The current time, in milliseconds since 1970. */
  readonly now: number
  readonly random: RandomSource
  /** The player's setting for the speed of bots. Unknown values count as the standard speed. */
  readonly pacing?: unknown
}

/** A match during an update: the state being modified and the events so far. */
export interface MatchDraft extends UpdateContext {
  readonly match: MatchState
  readonly effects: MatchEffect[]
}

const TIMERS_KEPT_BETWEEN_PHASES: ReadonlySet<MatchTask['kind']> = new Set(['bidNoticeEnd', 'trumpNoticeEnd'])

/** Returns the time `ms` from now, scaled by the speed of the match. */
export function timeAfter(step: MatchDraft, ms: number): number {
  return step.now + ms * step.match.settings.clockScale
}

/**
 * Schedules a task `ms` after `from`, scaled by the speed of the match. If `from` is in the past, the delay starts now.
 */
export function schedule(step: MatchDraft, ms: number, task: SimpleTask | MatchTask, from = step.now): void {
  const atMs = timeAfter(step, ms) - step.now + Math.max(step.now, from)
  const timer: MatchTimer = typeof task === 'string' ? { atMs, kind: task } : { atMs, ...task }
  step.match.timers = [...step.match.timers, timer]
}

export function isScheduled(match: Readonly<MatchState>, kind: MatchTask['kind']): boolean {
  return match.timers.some((timer) => timer.kind === kind)
}

/** Cancels all timers of the current phase or turn. Only the timers that hide notices continue. */
export function cancelPhaseTimers(step: MatchDraft): void {
  step.match.timers = step.match.timers.filter((timer) => TIMERS_KEPT_BETWEEN_PHASES.has(timer.kind))
}

/** Starts a phase, or restarts the current one after a higher bid or for the next turn. */
export function enterPhase(step: MatchDraft, phase: MatchPhase): void {
  cancelPhaseTimers(step)
  step.match.phase = phase
  step.match.pick = null
  step.match.actionEpoch += 1
}

export function startActionWindow(step: MatchDraft, seconds: number): void {
  const totalSec = Math.max(seconds, step.match.settings.turnSeconds)
  const endsAtMs = timeAfter(step, totalSec * 1000)
  step.match.clock = { startedAtMs: step.now, endsAtMs, totalSec, stoppedAtMs: null }
  schedule(step, totalSec * 1000, 'windowEnd')
}

/** Stops the countdown. The remaining time stays visible until the next window. */
export function stopClock(step: MatchDraft): void {
  const { clock } = step.match
  if (clock && clock.stoppedAtMs === null) step.match.clock = { ...clock, stoppedAtMs: step.now }
}

export function secondsUntil(deadlineMs: number, nowMs: number): number {
  return Math.max(0, Math.ceil((deadlineMs - nowMs) / 1000))
}

export function clockSeconds(clock: MatchClock | null, nowMs: number): number {
  return clock ? Math.min(clock.totalSec, secondsUntil(clock.endsAtMs, clock.stoppedAtMs ?? nowMs)) : 0
}

export function setHand(match: MatchState, seat: SeatId, hand: readonly Card[]): void {
  const { P1, P2, P3, P4 } = match.hands
  const hands: Record<SeatId, readonly Card[]> = { P1, P2, P3, P4 }
  hands[seat] = hand
  match.hands = hands
}
