import { type Card, cardPointsOf, RANK_STRENGTH, type Suit } from '../rules/cards'

export type PLAY_STYLE = 'safe' | 'aggressive' | 'balanced'

function responseCardValue(card: Card, ledSuit: Suit | undefined, trumpSuit: Suit | undefined): number {
  return (
    (card.suit === trumpSuit ? 40 : 0) +
    (card.suit === ledSuit ? 20 : 0) +
    RANK_STRENGTH[card.rank] +
    cardPointsOf(card)
  )
}

/**
 * Returns a card by playing style: `safe` plays the weakest card, `aggressive` the strongest, and `balanced` the
 * weakest one that is worth points.
 */
function pickByStyle(
  cards: readonly Card[],
  ledSuit: Suit | undefined,
  trumpSuit: Suit | undefined,
  style: PLAY_STYLE,
): Card {
  const value = (card: Card) => responseCardValue(card, ledSuit, trumpSuit)
  const cardsWithPoints = style === 'balanced' ? cards.filter((card) => cardPointsOf(card) > 0) : []
  if (cardsWithPoints.length > 0)
    return cardsWithPoints.reduce((best, card) => (value(card) < value(best) ? card : best))
  const direction = style === 'aggressive' ? 1 : -1
  return cards.reduce((best, card) => {
    const advantage = value(card) - value(best) || RANK_STRENGTH[card.rank] - RANK_STRENGTH[best.rank]
    return direction * advantage > 0 ? card : best
  })
}

function chooseResponseCard(
  hand: readonly Card[],
  ledSuit: Suit | undefined,
  trumpSuit: Suit | undefined,
  style: PLAY_STYLE = 'balanced',
): Card {
  const cardsOfLedSuit = hand.filter((card) => card.suit === ledSuit)
  const playableCards = cardsOfLedSuit.length > 0 ? cardsOfLedSuit : hand
  if (playableCards.length === 0) throw new Error('Cannot choose response card from empty legal card set')
  return pickByStyle(playableCards, ledSuit, trumpSuit, style)
}

export function chooseStyledCard(
  hand: readonly Card[],
  ledSuit: Suit | undefined,
  trumpSuit: Suit | undefined,
  style: PLAY_STYLE = 'balanced',
): Card {
  if (hand.length === 0) throw new Error('Cannot choose bot card from empty hand')
  if (ledSuit) return chooseResponseCard(hand, ledSuit, trumpSuit, style)
  if (style === 'aggressive') return pickByStyle(hand, undefined, trumpSuit, style)
  const nonTrumps = hand.filter((card) => card.suit !== trumpSuit)
  if (nonTrumps.length === 0) return pickByStyle(hand, undefined, trumpSuit, 'safe')
  return pickByStyle(nonTrumps, undefined, trumpSuit, style)
}
