import { buildBotView } from '../match/buildBotView'
import { chooseCard } from '../match/computers'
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
  const legal = legalCards(match, seat)
  const { closedTrumpCard } = view
  if (!closedTrumpCard) return chooseCard(view, legal, 3)
  const ownersView = asOwnerSees(view, closedTrumpCard)
  return chooseCard(ownersView, usefulCards(legal, ownersView, closedTrumpCard), 3)
}

/** Bots assume that a revealed trump is known to everybody. For its owner, a hidden trump counts as revealed. */
function asOwnerSees(view: BotView, { suit: trumpSuit }: Card): BotView {
  const { currentTrick } = view
  const ledSuit = currentTrick.playedCards[0]?.card.suit
  const neither = SUITS.find((suit) => suit !== trumpSuit && suit !== ledSuit) ?? trumpSuit
  const playedCards = currentTrick.playedCards.map((played) =>
    // Face-down cards are hidden from the owner as well, until the trick is complete.
    played.closed ? { ...played, card: { id: 'closed', rank: '7', suit: neither } as const } : played,
  )
  return { ...view, trumpRevealed: true, trumpSuit, currentTrick: { ...currentTrick, playedCards } }
}

/**
 * Only the trump card itself reveals the trump. Other cards of its suit are played face down and cannot win. The trump
 * is not worth revealing if the partner is winning the trick.
 */
function usefulCards(legal: readonly Card[], view: BotView, locked: Card): readonly Card[] {
  const { ledSuit, partnerWinning } = analyzeTrickContext(view)
  if (!ledSuit || legal.some(({ suit }) => suit === ledSuit)) return legal
  const useful = legal.filter(({ id, suit }) => suit !== locked.suit || (id === locked.id && !partnerWinning))
  return useful.length > 0 ? useful : legal
}
