import { isBidValue } from './bids'
import { CARD_POINTS, pointsOf, type Rank } from './cards'
import { firstAskerAfter, otherTeam, type SeatId, TEAM_OF_SEAT, type Team } from './seats'

export type BID_SOURCE = 'FIRST_4_CARDS' | 'AFTER_8_CARDS'

/** Returns the points that the bidding team needs to fulfil its bid. */
export function bidderTarget(bid: number): number {
  return bid + 100
}

/**
 * Returns the points with which the other team defeats the bid. This number and `bidderTarget` add up to 305, one more
 * than all points in a hand, so exactly one team succeeds.
 */
export function defenderThreshold(bid: number): number {
  return 205 - bid
}

/**
 * True if the bidder may choose to show the trump card to all players. This requires a bid of 120 or more by the seat
 * that opened the bidding.
 */
export function openClosedDecisionOffered(hand: {
  readonly dealer: SeatId
  readonly finalBidder: SeatId
  readonly finalBid: number
  readonly phase: BID_SOURCE
}): boolean {
  return hand.phase === 'AFTER_8_CARDS' && hand.finalBid >= 120 && hand.finalBidder === firstAskerAfter(hand.dealer)
}

export interface CompletedTrick {
  readonly winner: SeatId
  readonly cards: readonly { readonly card: { readonly rank: Rank }; readonly closed?: boolean }[]
}

interface BidInPlay {
  readonly finalBid?: number | null
  readonly biddingTeam?: Team | null
  readonly completedTricks: readonly CompletedTrick[]
}

interface RequirementPoints {
  readonly target: number
  readonly secured: number
  /** The points that the team still needs; never negative. */
  readonly remaining: number
}
export interface BiddingTeamRequirement extends RequirementPoints {
  readonly biddingTeam: Team
}
export interface NonBiddingTeamRequirement extends RequirementPoints {
  readonly nonBiddingTeam: Team
}
export type TeamRequirement = BiddingTeamRequirement | NonBiddingTeamRequirement

function capturedPoints(tricks: readonly CompletedTrick[], team: Team): { open: number; closed: number } {
  const points = { open: 0, closed: 0 }
  for (const trick of tricks) {
    if (TEAM_OF_SEAT[trick.winner] !== team) continue
    for (const { card, closed } of trick.cards) points[closed ? 'closed' : 'open'] += CARD_POINTS[card.rank]
  }
  return points
}

function requirement(tricks: readonly CompletedTrick[], team: Team, target: number): RequirementPoints {
  const secured = capturedPoints(tricks, team).open
  return { target, secured, remaining: Math.max(0, target - secured) }
}

export function biddingTeamRequirement(input: BidInPlay): BiddingTeamRequirement | null {
  const { finalBid, biddingTeam, completedTricks } = input
  if (!biddingTeam || !isBidValue(finalBid)) return null
  return { ...requirement(completedTricks, biddingTeam, bidderTarget(finalBid)), biddingTeam }
}

export function nonBiddingTeamRequirement(input: BidInPlay): NonBiddingTeamRequirement | null {
  const { finalBid, biddingTeam, completedTricks } = input
  if (!biddingTeam || !isBidValue(finalBid)) return null
  const nonBiddingTeam = otherTeam(biddingTeam)
  return { ...requirement(completedTricks, nonBiddingTeam, defenderThreshold(finalBid)), nonBiddingTeam }
}

/** Why a hand ends early: the non-bidding team has already defeated the bid, or can no longer defeat it. */
export type EARLY_END_REASON = 'C1_REACHED' | 'C2_UNREACHABLE'

export interface EarlyHandEnd {
  readonly ended: boolean
  readonly reason: EARLY_END_REASON | null
  readonly bidderTeam: Team
  readonly nonBiddingTeam: Team
  readonly finalBid: number
  /** Points that the non-bidding team needs to defeat the bid. */
  readonly requirement: number
  readonly openSecuredNonBid: number
  readonly closedSecuredNonBid: number
  readonly trueSecuredNonBid: number
  readonly remainingUnplayedPts: number
  readonly maxPossibleNonBid: number
  readonly winningTeam: Team | null
}

function earlyResult(secured: number, maxPossible: number, required: number, bidders: Team) {
  if (secured >= required) return { ended: true, reason: 'C1_REACHED', winningTeam: otherTeam(bidders) } as const
  if (maxPossible < required) return { ended: true, reason: 'C2_UNREACHABLE', winningTeam: bidders } as const
  return { ended: false, reason: null, winningTeam: null } as const
}

/**
 * Checks whether the hand is decided although cards are left. Points in face-down cards count, although players cannot
 * see them.
 */
export function evaluateEarlyHandEnd(
  input: BidInPlay & { readonly unplayedCards: readonly { readonly rank: Rank }[] },
): EarlyHandEnd | null {
  const { finalBid, biddingTeam, completedTricks, unplayedCards } = input
  if (!biddingTeam || !isBidValue(finalBid)) return null
  const nonBiddingTeam = otherTeam(biddingTeam)
  const required = defenderThreshold(finalBid)
  const { open, closed } = capturedPoints(completedTricks, nonBiddingTeam)
  const secured = open + closed
  const remaining = pointsOf(unplayedCards)
  const { ended, reason, winningTeam } = earlyResult(secured, secured + remaining, required, biddingTeam)
  return {
    ended,
    reason,
    winningTeam,
    bidderTeam: biddingTeam,
    nonBiddingTeam,
    finalBid,
    requirement: required,
    openSecuredNonBid: open,
    closedSecuredNonBid: closed,
    trueSecuredNonBid: secured,
    remainingUnplayedPts: remaining,
    maxPossibleNonBid: secured + remaining,
  }
}
