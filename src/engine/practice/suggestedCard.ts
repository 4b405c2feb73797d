import { buildBotView } from '../match/buildBotView'
import { chooseCard } from '../match/computers'
import type { MatchState } from '../match/matchState'
import { legalCards } from '../match/play'
import type { BotView } from '../players/botView'
import { analyzeTrickContext } from '../players/trickContext'
import { type Card, SUITS } from '../rules/cards'
import type { SeatId } from '../rules/seats'

/** What the best computer player would play in the seat's place, knowing all that the seat knows and no more. */
export function suggestedCard(match: Readonly<MatchState>, seat: SeatId): string | null {
  if (match.phase !== 'PLAYING' || match.activePlayer !== seat) return null
  const view = buildBotView(match, seat)
  const legal = legalCards(match, seat)
  const { closedTrumpCard } = view
  if (!closedTrumpCard) return chooseCard(view, legal, 3)
  const ownersView = asOwnerSees(view, closedTrumpCard)
  return chooseCard(ownersView, usefulCards(legal, ownersView, closedTrumpCard), 3)
}

/** Computer players judge by a trump that is open to all. To its owner it is one already. */
function asOwnerSees(view: BotView, { suit: trumpSuit }: Card): BotView {
  const { currentTrick } = view
  const ledSuit = currentTrick.playedCards[0]?.card.suit
  const neither = SUITS.find((suit) => suit !== trumpSuit && suit !== ledSuit) ?? trumpSuit
  const playedCards = currentTrick.playedCards.map((played) =>
    // What lies face down is hidden from the owner as well, until the trick is complete.
    played.closed ? { ...played, card: { id: 'closed', rank: '7', suit: neither } as const } : played,
  )
  return { ...view, trumpRevealed: true, trumpSuit, currentTrick: { ...currentTrick, playedCards } }
}

/**
 * Only the locked card opens the trump: any other of its suit, laid face down, takes no trick. And nobody opens it for a
 * trick that the partner is winning.
 */
function usefulCards(legal: readonly Card[], view: BotView, locked: Card): readonly Card[] {
  const { ledSuit, partnerWinning } = analyzeTrickContext(view)
  if (!ledSuit || legal.some(({ suit }) => suit === ledSuit)) return legal
  const useful = legal.filter(({ id, suit }) => suit !== locked.suit || (id === locked.id && !partnerWinning))
  return useful.length > 0 ? useful : legal
}
