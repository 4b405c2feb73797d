/*
 * Explains to the player why cards in the hand cannot be played. The phase of the game and the
 * turn are checked first, and only a player who is on turn gets a reason that depends on the card
 * itself.
 */
import { SUIT_GLYPHS } from '../../engine/rules/cards'
import type { CardView, TableView } from '../../engine/view/tableView'

/** The explanations for cards that cannot be played, by card id. */
export type UnplayableReasons = Readonly<Record<string, string>>

/** Returns an explanation for every card that the player cannot play at the moment. */
export function unplayableReasons(view: TableView): UnplayableReasons {
  // While a trump card is being picked, no card gets an explanation. Otherwise, a card whose
  // `legalToPlay` is not set counts as unplayable, too.
  const unplayableCards =
    view.trumpPickCandidates.length > 0 ? [] : view.hand.filter((card) => card.legalToPlay !== true)
  return Object.fromEntries(unplayableCards.map((card) => [card.id, unplayableText(card, view)]))
}

function unplayableText(card: CardView, view: TableView): string {
  const { phase, seats } = view
  if (phase === 'TRICK_PAUSE') return 'This trick is being collected'
  if (phase !== 'PLAYING') {
    return view.bidUI?.isLocalActive ? 'Choose your bid first' : 'Cards are played after the bidding'
  }
  const activeSeat = seats.find((seat) => seat.isActive)
  if (!activeSeat) return 'Wait for your turn'
  return activeSeat.isLocalPlayer ? illegalPlayText(card, view) : `Wait for ${activeSeat.name || 'the other player'}`
}

function illegalPlayText(card: CardView, { hand, ledSuit }: TableView): string {
  // Only a playable card of the led suit obliges the player to follow; a locked trump of that suit
  // does not.
  const mustFollow = hand.some((held) => held.legalToPlay && held.suit === ledSuit)
  if (ledSuit && mustFollow && card.suit !== ledSuit) return `Follow suit: play a ${SUIT_GLYPHS[ledSuit]}`
  if (card.lockedTrump) return 'Your hidden trump stays locked for now'
  return ledSuit ? 'This card cannot be played now' : 'Your hidden trump suit cannot lead the first trick'
}
