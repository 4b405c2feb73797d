/*
 * Answers whether a seat's action is possible in the current phase, without changing anything.
 * `canPerformLocalAction` picks the rule for the action, and the bidding actions share one turn
 * check, to which some add a condition on the phase or on the pending pick.
 */
import { type SeatId, TEAM_OF_SEAT } from '../rules/seats'
import { type BiddingFacts, biddingTurnError, biddingWindowOf } from './biddingRights'
import type { LOCAL_PHASE } from './localMatch'

export type LOCAL_ACTION =
  | 'selectBid'
  | 'callHighAsk'
  | 'counterBid'
  | 'selectTrumpCandidate'
  | 'lockTrump'
  | 'confirmBid'
  | 'playCard'
  | 'pass'
  | 'openClosedDecision'
  | 'scorecardSkip'
  | 'invalidRedealSkip'

/**
 * The bidding window is left out because `canBid` derives it from `phase`, so the two cannot
 * contradict each other.
 */
export interface LocalActionQuery extends Omit<BiddingFacts, 'window'> {
  readonly action: LOCAL_ACTION
  readonly phase: LOCAL_PHASE
  readonly player: SeatId
  readonly pendingPick: { readonly isHighAsk: boolean } | null
  readonly trumpOwner: SeatId | null
  /** Seats that have played to the current trick. */
  readonly trickPlayers: ReadonlySet<SeatId>
}

const HIGH_ASK_PHASES: readonly string[] = ['HIGH_ASK_INITIAL', 'HIGH_ASK_COUNTER']

/**
 * A pick from the first round no longer fits once 120 can be called, and the reverse. Without a
 * pick the result is false.
 */
function pickFitsPhase({ pendingPick, phase }: LocalActionQuery): boolean {
  return pendingPick !== null && pendingPick.isHighAsk === HIGH_ASK_PHASES.includes(phase)
}

function canBid(query: LocalActionQuery): boolean {
  return biddingTurnError({ ...query, window: biddingWindowOf(query.phase) }, query.player) === null
}

/**
 * True if the seat may pass. Passing is possible while the other team holds the highest bid, and for all seats while
 * 120 can be called.
 */
function mayPass(query: LocalActionQuery): boolean {
  const { phase, player, currentBid, highBid } = query
  const isBidOfOpponents = (bid: BiddingFacts['currentBid']) =>
    bid !== null && TEAM_OF_SEAT[bid.player] !== TEAM_OF_SEAT[player]
  // With no bid yet, or one by the player's own team, the answer is no. If team A holds the bid,
  // only team B may pass.
  if (phase === 'FIRST_OUTBID') return isBidOfOpponents(currentBid)
  if (phase === 'HIGH_ASK_COUNTER') return isBidOfOpponents(highBid)
  return phase === 'HIGH_ASK_INITIAL' && canBid(query)
}

/** True if the player's tap fits the current phase. Bid values and cards are validated later, by the match. */
export function canPerformLocalAction(query: LocalActionQuery): boolean {
  const { action, phase, player } = query
  switch (action) {
    case 'selectBid':
      return canBid(query)
    case 'callHighAsk':
      return phase === 'HIGH_ASK_INITIAL' && canBid(query)
    case 'counterBid':
      return phase === 'HIGH_ASK_COUNTER' && canBid(query)
    case 'selectTrumpCandidate':
    case 'lockTrump':
    case 'confirmBid':
      return pickFitsPhase(query) && canBid(query)
    case 'playCard':
      // The check of `trickPlayers` rejects a second card from the same seat in one trick.
      return phase === 'PLAYING' && player === query.activePlayer && !query.trickPlayers.has(player)
    case 'pass':
      return mayPass(query)
    case 'openClosedDecision':
      // The chooser is the trump owner, else the high bidder, else the current bidder. With no
      // owner and no high bid, a current bid by P2 lets only P2 choose; with none of the three,
      // nobody can.
      return (
        phase === 'OPEN_CLOSED_DECISION' && player === (query.trumpOwner ?? (query.highBid ?? query.currentBid)?.player)
      )
    case 'scorecardSkip':
      return phase === 'SCORECARD' || phase === 'HAND_COMPLETE' || phase === 'MATCH_COMPLETE'
    case 'invalidRedealSkip':
      // Matches by prefix, since `declareInvalid` appends the kind to the phase name, as in
      // `INVALID_D4`. Any seat may skip.
      return phase.startsWith('INVALID_')
    default:
      return false
  }
}
