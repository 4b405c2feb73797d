import { buildBotView } from '../match/buildBotView'
import { chooseCard } from '../match/computers'
import type { MatchState } from '../match/matchState'
import { legalCards } from '../match/play'
import type { BotView } from '../players/botView'
import { type Card, SUITS } from '../rules/cards'
import type { SeatId } from '../rules/seats'

/** What the best computer player would play in the seat's place, knowing all that the seat knows and no more. */
export function suggestedCard(match: Readonly<MatchState>, seat: SeatId): string | null {
  if (match.phase !== 'PLAYING' || match.activePlayer !== seat) return null
  const view = buildBotView(match, seat)
  const legal = legalCards(match, seat)
  const { closedTrumpCard } = view
  if (!closedTrumpCard) return chooseCard(view, legal, 3)
  return chooseCard(asOwnerSees(view, closedTrumpCard), usefulCards(legal, view, closedTrumpCard), 3)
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

/** Only the locked card opens the trump: any other of its suit, laid face down, takes no trick. */
function usefulCards(legal: readonly Card[], { currentTrick }: BotView, locked: Card): readonly Card[] {
  const ledSuit = currentTrick.playedCards[0]?.card.suit
  const isFaceDown = ledSuit !== undefined && legal.every(({ suit }) => suit !== ledSuit)
  const useful = legal.filter(({ id, suit }) => id === locked.id || suit !== locked.suit)
  return isFaceDown && useful.length > 0 ? useful : legal
}
