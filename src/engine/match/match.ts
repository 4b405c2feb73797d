import { firstAskerAfter, type SeatId } from '../rules/seats'
import { bid, confirmPick, pass, pickBid, pickTrumpCard } from './bidding'
import { scheduleBots } from './bots'
import type { VoteDecision } from './continuationVote'
import { copyMatch } from './copyMatch'
import { NEW_HAND_STATE, startHand } from './deal'
import { runDueTimers } from './dueTimers'
import { openBidding } from './firstPhase'
import { isScheduled, type MatchDraft, stopClock, type UpdateContext } from './matchDraft'
import type { MatchSettings } from './matchSettings'
import type { MatchEffect, MatchState, MoveError } from './matchState'
import { playCard, startPlay } from './play'
import { closeScorecard } from './scoring'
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
  | { readonly kind: 'seatHeldBy'; readonly seat: SeatId; readonly holder: 'human' | 'bot' }
  /** All players have left the match. */
  | { readonly kind: 'abandon' }

export interface MatchUpdate {
  readonly match: Readonly<MatchState>
  readonly effects: readonly MatchEffect[]
  /**
   * The reason why a player's action was rejected; null if it was accepted. A rejected action does not change the
   * match.
   */
  readonly error: MoveError | null
}

const FIRST_DEALER: SeatId = 'P4'

/** Creates a match and starts dealing its first hand. */
export function createMatch(settings: MatchSettings, bots: MatchState['bots'], context: UpdateContext): MatchUpdate {
  const match = copyMatch({
    ...NEW_HAND_STATE,
    settings,
    bots,
    ...settings.begin,
    phase: 'DEAL_FIRST_4',
    dealer: FIRST_DEALER,
    activePlayer: firstAskerAfter(FIRST_DEALER),
    ending: null,
    timers: [],
    actionEpoch: 0,
  })
  const step: MatchDraft = { ...context, match, effects: [{ kind: 'handStarted', handNumber: match.handNumber }] }
  startHand(step)
  return { match, effects: step.effects, error: null }
}

export function updateMatch(before: Readonly<MatchState>, event: MatchEvent, context: UpdateContext): MatchUpdate {
  if (before.ending) return { match: before, effects: [], error: event.kind === 'tick' ? null : 'movedOn' }
  const { now, random, pacing } = context
  const step: MatchDraft = { now, random, pacing, match: copyMatch(before), effects: [] }
  const error = handleMatchEvent(step, event)
  if (error) return { match: before, effects: [], error }
  if (!step.match.ending) scheduleBots(step)
  return { match: step.match, effects: step.effects, error: null }
}

/** Returns the time of the next timer, when a `tick` is due; null once the match is over. */
export function nextMatchDeadline(match: Readonly<MatchState>): number | null {
  return match.timers.reduce<number | null>((first, { atMs }) => Math.min(first ?? atMs, atMs), null)
}

function handleMatchEvent(step: MatchDraft, event: MatchEvent): MoveError | null {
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
      openBidding(step)
      return null
    case 'skipScorecard':
      if (match.phase !== 'SCORECARD') return 'movedOn'
      closeScorecard(step)
      return null
    case 'seatHeldBy':
      match.bots = { ...match.bots, [event.seat]: event.holder === 'bot' }
      return null
    case 'abandon':
      match.ending = 'abandoned'
      match.timers = []
      stopClock(step)
      return null
  }
}
