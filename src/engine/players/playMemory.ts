import { type Card, cardPointsOf } from '../rules/cards'
import type { BotView } from './botView'
import { beatsCurrentWinner, pointsNeededToDefeatBid, type TrickContext } from './trickContext'

export interface PlayMemory {
  /** Number of trump cards played in finished tricks; 0 while the trump suit is hidden. */
  readonly trumpsPlayed: number
}

export function collectPlayMemory(view: BotView): PlayMemory {
  let trumpsPlayed = 0
  for (const { playedCards } of view.completedTricks) {
    for (const { card } of playedCards) {
      if (view.trumpRevealed && card?.suit === view.trumpSuit) trumpsPlayed += 1
    }
  }
  return { trumpsPlayed }
}

/** Returns the part of an elite bot's card rating that depends on the cards played so far. */
export function scoreCardMemory(card: Card, context: TrickContext, memory: PlayMemory, view: BotView): number {
  const { trumpSuit, trickPointsSoFar, currentWinnerCard } = context
  const points = cardPointsOf(card)
  const beats = beatsCurrentWinner(card, context)
  const isTrump = card.suit === trumpSuit

  let score = 0
  if (isTrump && (card.rank === 'J' || card.rank === '9') && memory.trumpsPlayed >= 5) score -= 3
  if (trumpSuit && !isTrump && beats && context.ownMasterIds.has(card.id) && trickPointsSoFar >= 11) score += 2
  if (8 - view.completedTrickCount <= 3) {
    const pointsNeeded = pointsNeededToDefeatBid(context)
    const takesPoints = (beats || !currentWinnerCard) && trickPointsSoFar + points > 0
    if (context.amNonBidder && pointsNeeded > 0 && pointsNeeded <= 40 && takesPoints) score += 4
    if (context.amBidder && currentWinnerCard && !beats && points >= 10) score -= 3
  }
  return score
}
