import { chooseCard } from '../match/bots'
import { buildBotView } from '../match/buildBotView'
import type { MatchState } from '../match/matchState'
import { legalCards } from '../match/play'
import type { BotView } from '../players/botView'
import { analyzeTrickContext } from '../players/trickContext'
import { type Card, SUITS } from '../rules/cards'
import type { SeatId } from '../rules/seats'

/** Returns the card that the strongest bot would play for this seat. The bot sees only what the player can see. */
export function suggestedCard(match: Readonly<MatchState>, seat: SeatId): string | null {
  if (match.phase !== 'PLAYING' || match.activePlayer !== seat) return null
  const view = buildBotView(match, seat)
  const playableCards = legalCards(match, seat)
  const { closedTrumpCard } = view
  if (!closedTrumpCard) return chooseCard(view, playableCards, 3)
  const ownersView = withVisibleTrump(view, closedTrumpCard)
  return chooseCard(ownersView, usefulCards(playableCards, ownersView, closedTrumpCard), 3)
}

/**
 * Returns the bot's view with the trump suit revealed. Bots ignore a hidden trump suit, but the player who owns the
 * trump card knows it.
 */
function withVisibleTrump(view: BotView, { suit: trumpSuit }: Card): BotView {
  const { currentTrick } = view
  const ledSuit = currentTrick.playedCards[0]?.card.suit
  const harmlessSuit = SUITS.find((suit) => suit !== trumpSuit && suit !== ledSuit) ?? trumpSuit
  const playedCards = currentTrick.playedCards.map((playedCard) =>
    // Players cannot see face-down cards until the trick is complete, so each of them is replaced by a worthless card.
    playedCard.closed ? { ...playedCard, card: { id: 'closed', rank: '7', suit: harmlessSuit } as const } : playedCard,
  )
  return { ...view, trumpRevealed: true, trumpSuit, currentTrick: { ...currentTrick, playedCards } }
}

/**
 * Returns the cards worth suggesting to the owner of the hidden trump card. If the owner cannot follow suit, all other
 * cards of the trump suit are left out, because they are played face down and cannot win. The trump card itself is left
 * out while the partner is winning the trick.
 */
function usefulCards(playableCards: readonly Card[], view: BotView, lockedCard: Card): readonly Card[] {
  const { ledSuit, partnerWinning } = analyzeTrickContext(view)
  if (!ledSuit || playableCards.some(({ suit }) => suit === ledSuit)) return playableCards
  const usefulOnes = playableCards.filter(
    ({ id, suit }) => suit !== lockedCard.suit || (id === lockedCard.id && !partnerWinning),
  )
  return usefulOnes.length > 0 ? usefulOnes : playableCards
}
