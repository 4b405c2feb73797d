import { firstAskerAfter, type SeatId } from '../rules/seats'
import { bid, confirmPick, pass, pickBid, pickTrumpCard } from './bidding'
import { planComputers } from './computers'
import type { VoteDecision } from './continuationVote'
import { copyMatch } from './copyMatch'
import { FRESH_HAND, startHand } from './deal'
import { runDueTimers } from './dueTimers'
import { openAsking } from './firstPhase'
import type { MatchSettings } from './matchSettings'
import type { MatchEffect, MatchRefusal, MatchState } from './matchState'
import { isScheduled, type MatchMoment, type MatchStep, stopClock } from './matchStep'
import { playCard, startPlay } from './play'
import { leaveScorecard } from './scoring'
import { castVote } from './trickEnd'

/** Everything that can happen to a match from outside: player actions, time and connections. */
export type MatchEvent =
  /** Time has passed: due timers run. */
  | { readonly kind: 'tick' }
  | { readonly kind: 'bid'; readonly seat: SeatId; readonly value: number; readonly cardId?: string }
  | { readonly kind: 'pass' | 'confirmPick'; readonly seat: SeatId }
  | { readonly kind: 'pickBid'; readonly seat: SeatId; readonly value: number }
  | { readonly kind: 'pickTrumpCard' | 'playCard'; readonly seat: SeatId; readonly cardId: string }
  | { readonly kind: 'chooseTrumpMode'; readonly seat: SeatId; readonly mode: 'OPEN' | 'CLOSED' }
  | { readonly kind: 'vote'; readonly seat: SeatId; readonly decision: VoteDecision }
  /** All players see the new hand, so the bidding can open before its delay is over. */
  | { readonly kind: 'tablesReady' }
  | { readonly kind: 'skipScorecard' }
  /** A bot takes over a seat, or its human player returns. */
  | { readonly kind: 'seatHeldBy'; readonly seat: SeatId; readonly holder: 'person' | 'computer' }
  /** All players have left the match. */
  | { readonly kind: 'abandon' }

export interface MatchUpdate {
  readonly match: Readonly<MatchState>
  readonly effects: readonly MatchEffect[]
  /**
   * The reason why a player's action was rejected; null if it was accepted. A rejected action does not change the
   * match.
   */
  readonly refusal: MatchRefusal | null
}

const FIRST_DEALER: SeatId = 'P4'

/** Creates a match and starts dealing its first hand. */
export function createMatch(
  settings: MatchSettings,
  computers: MatchState['computers'],
  moment: MatchMoment,
): MatchUpdate {
  const match = copyMatch({
    ...FRESH_HAND,
    settings,
    computers,
    ...settings.begin,
    phase: 'DEAL_FIRST_4',
    dealer: FIRST_DEALER,
    activePlayer: firstAskerAfter(FIRST_DEALER),
    ending: null,
    timers: [],
    actionEpoch: 0,
  })
  const step: MatchStep = { ...moment, match, effects: [{ kind: 'handStarted', handNumber: match.handNumber }] }
  startHand(step)
  return { match, effects: step.effects, refusal: null }
}

export function updateMatch(before: Readonly<MatchState>, event: MatchEvent, moment: MatchMoment): MatchUpdate {
  if (before.ending) return { match: before, effects: [], refusal: event.kind === 'tick' ? null : 'movedOn' }
  const { now, random, pacing } = moment
  const step: MatchStep = { now, random, pacing, match: copyMatch(before), effects: [] }
  const refusal = take(step, event)
  if (refusal) return { match: before, effects: [], refusal }
  if (!step.match.ending) planComputers(step)
  return { match: step.match, effects: step.effects, refusal: null }
}

/** Returns the time of the next timer, when a `tick` is due; null once the match is over. */
export function nextMatchDeadline(match: Readonly<MatchState>): number | null {
  return match.timers.reduce<number | null>((first, { atMs }) => Math.min(first ?? atMs, atMs), null)
}

function take(step: MatchStep, event: MatchEvent): MatchRefusal | null {
  const { match } = step
  switch (event.kind) {
    case 'tick':
      runDueTimers(step)
      return null
    case 'bid':
      return bid(step, event.seat, event.value, event.cardId)
    case 'pass':
      return pass(step, event.seat)
    case 'pickBid':
      return pickBid(step, event.seat, event.value)
    case 'pickTrumpCard':
      return pickTrumpCard(step, event.seat, event.cardId)
    case 'confirmPick':
      return confirmPick(step, event.seat)
    case 'chooseTrumpMode':
      if (match.phase !== 'OPEN_CLOSED_DECISION') return 'movedOn'
      if (event.seat !== match.activePlayer) return 'notYourTurn'
      startPlay(step, event.mode)
      return null
    case 'playCard':
      return playCard(step, event.seat, event.cardId)
    case 'vote':
      return castVote(step, event.seat, event.decision)
    case 'tablesReady':
      if (!isScheduled(match, 'openAsking')) return 'movedOn'
      openAsking(step)
      return null
    case 'skipScorecard':
      if (match.phase !== 'SCORECARD') return 'movedOn'
      leaveScorecard(step)
      return null
    case 'seatHeldBy':
      match.computers = { ...match.computers, [event.seat]: event.holder === 'computer' }
      return null
    case 'abandon':
      match.ending = 'abandoned'
      match.timers = []
      stopClock(step)
      return null
  }
}
