import { type Card, cardPointsOf, RANK_STRENGTH, type Rank } from '../rules/cards'
import { SEATS, teamIdOfSeat } from '../rules/seats'
import { beatsCurrentWinner, pointsNeededToDefeatBid, type TrickContext } from './trickContext'

type RankPenalty = Readonly<Partial<Record<Rank, number>>>

/** Subtracted from the bot's rating of a high card that it would lead, unless the card is the highest remaining trump. */
const LEAD_PENALTY: RankPenalty = { J: 25, '9': 15, '10': 8, A: 4 }
/** Subtracted from the bot's rating of a high card that would win a trick worth less than 20 points. */
const CHEAP_TRICK_PENALTY: RankPenalty = { J: 22, '9': 14, A: 6 }
/** Subtracted from the bot's rating of a high card that would win a trick worth 20 points or more. */
const VALUABLE_TRICK_PENALTY: RankPenalty = { J: 8, '9': 5 }
/** Subtracted from the bot's rating of a high card if the bot plays last and its partner is winning the trick. */
const PARTNER_TRICK_PENALTY: RankPenalty = { J: 45, '9': 25 }

/** Returns how good it is to play this card, as a rating for standard and elite bots. Higher is better. */
export function scoreCardHeuristic(card: Card, hand: readonly Card[], context: TrickContext): number {
  if (context.isLeading) return scoreLead(card, hand, context)
  if (context.partnerWinning) return scoreCardForPartnerTrick(card, context)
  return scoreFollowingCard(card, hand, context)
}

function opponentsOf(context: TrickContext) {
  return SEATS.filter((seat) => teamIdOfSeat(seat) !== context.myTeam)
}

/** Rates the first card of a trick. Rules of thumb decide most leads; see `LEADING_RULES`. */
function scoreLead(card: Card, hand: readonly Card[], context: TrickContext): number {
  const { trumpSuit, ownMasterIds } = context
  const points = cardPointsOf(card)
  const length = hand.filter((held) => held.suit === card.suit).length
  const isTrump = card.suit === trumpSuit
  const isMaster = ownMasterIds.has(card.id)

  let score = 2 * length - 0.8 * points
  if (!(isMaster && isTrump)) score -= LEAD_PENALTY[card.rank] ?? 0
  if (isTrump && points < 10 && length >= 3) score += 4
  if (isMaster && isTrump) score += points >= 10 ? 32 : 22
  if (isMaster && !isTrump) score += points >= 10 ? 20 : 14
  if (isTrump && context.trumpsRemaining >= 3) {
    const holdsMasterTrump = hand.some((held) => held.suit === trumpSuit && ownMasterIds.has(held.id))
    if (holdsMasterTrump) score += 5
  }
  return score
}

function scoreCardForPartnerTrick(card: Card, context: TrickContext): number {
  const points = cardPointsOf(card)
  const trumpPenalty = card.suit === context.trumpSuit && context.ledSuit !== context.trumpSuit ? 12 : 0
  if (context.myPosition < 4) return -0.8 * points - 0.4 * RANK_STRENGTH[card.rank] - trumpPenalty
  return 1.5 * points - (PARTNER_TRICK_PENALTY[card.rank] ?? 0) - trumpPenalty
}

function scoreFollowingCard(card: Card, hand: readonly Card[], context: TrickContext): number {
  const beats = beatsCurrentWinner(card, context)
  const points = cardPointsOf(card)
  const trickValue = context.trickPointsSoFar + points
  let score = beats ? scoreWinningCard(card, trickValue, context) : -1.5 * RANK_STRENGTH[card.rank] - 1.6 * points
  if (card.suit === context.trumpSuit) score += scoreTrumping(card, beats, hand, context)
  if (!context.trumpRevealed && !beats) score -= 1
  if (beats && context.ownMasterIds.has(card.id)) score += masterBonus(points, context.trickPointsSoFar)
  if (beats && riskOfOvertrump(card, context)) score -= 0.6 * trickValue
  return score + scoreForBid(card, beats, trickValue, context)
}

/** Rates a card that would take the trick from the other team. */
function scoreWinningCard(card: Card, trickValue: number, context: TrickContext): number {
  const confidence = context.myPosition === 4 ? 1 : 1 - 0.15 * context.playersAfter
  const penalty = trickValue < 20 ? CHEAP_TRICK_PENALTY : VALUABLE_TRICK_PENALTY
  const trickBonus = trickValue >= 11 ? 8 + 0.4 * (trickValue - 11) : 0
  return trickValue * confidence - (penalty[card.rank] ?? 0) + trickBonus
}

function scoreTrumping(card: Card, beats: boolean, hand: readonly Card[], context: TrickContext): number {
  const { ledSuit, trumpSuit, trickPointsSoFar } = context
  const canTrump = ledSuit !== trumpSuit && !hand.some((held) => held.suit === ledSuit)
  let score = 0
  if (canTrump && beats && trickPointsSoFar >= 20) score += 12
  if (canTrump && (!beats || trickPointsSoFar < 10)) score -= 25
  if ((card.rank === 'J' || card.rank === '9') && trickPointsSoFar < 20) score -= 18
  return score
}

function masterBonus(points: number, trickPointsSoFar: number): number {
  if (trickPointsSoFar >= 20) return 14
  if (trickPointsSoFar >= 11) return 6
  if (trickPointsSoFar >= 5) return 2
  return points <= 3 ? 3 : 0
}

function riskOfOvertrump(card: Card, context: TrickContext): boolean {
  const { trumpSuit, ledSuit, myPosition, knownVoids, currentWinnerPlayerId } = context
  if (!trumpSuit || !ledSuit || ledSuit === trumpSuit || card.suit !== ledSuit || myPosition === 4) return false
  return opponentsOf(context).some((seat) => seat !== currentWinnerPlayerId && knownVoids[seat].has(ledSuit))
}

/**
 * Returns the part of a card's rating that depends on the bid: how much the card helps the bot's team to fulfil or
 * defeat the bid.
 */
function scoreForBid(card: Card, beats: boolean, trickValue: number, context: TrickContext): number {
  const { amBidder, amNonBidder, trickIndex, trumpSuit, trumpsRemaining, ownMasterIds } = context
  const pointsNeeded = pointsNeededToDefeatBid(context)
  let score = 0
  if (trickIndex >= 6 && beats) {
    if (amBidder && trickValue >= 10) score += 5
    if (amNonBidder && pointsNeeded > 0 && pointsNeeded <= 20) score += 8
  }
  if (trumpSuit && card.suit !== trumpSuit && ownMasterIds.has(card.id) && trumpsRemaining <= 1 && beats) score += 5
  if (amBidder && !beats && cardPointsOf(card) >= 10) score -= 6
  if (amNonBidder && beats) {
    if (trickValue >= 10) score += 4
    if (pointsNeeded > 0 && pointsNeeded <= 30) score += 6
  }
  return score
}
