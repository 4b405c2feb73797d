/*
 * Chooses the wording for a player who is on turn but cannot follow the led suit. The checks run
 * from the most specific case, a locked trump card of the led suit, to the general one.
 */
import type { Suit } from '../../engine/rules/cards'
import type { TableView } from '../../engine/view/tableView'
import { isMyTurn } from '../stage/isMyTurn'
import { lacksLedSuit } from './lacksLedSuit'

interface MissingSuitHint {
  readonly start: 'No' | 'No other'
  readonly suit: Suit
  readonly advice: string
}

/** Returns the parts of the hint for a player who cannot follow suit; null if it is not needed. */
export function missingSuitHint(view: TableView, ownerOpensWithTrumpCardOnly?: boolean): MissingSuitHint | null {
  const { ledSuit, hand, trump } = view
  if (!isMyTurn(view) || !ledSuit || !lacksLedSuit(view)) return null
  const trumpCard = ownerOpensWithTrumpCardOnly ? hand.find((card) => card.lockedTrump) : undefined
  // Any card of the led suit that `lacksLedSuit` lets through is a locked trump, hence "No other".
  if (trumpCard?.suit === ledSuit)
    return { start: 'No other', suit: ledSuit, advice: 'your trump card stays locked, send another closed' }
  if (trumpCard) return { start: 'No', suit: ledSuit, advice: 'your trump card opens the trump, others go closed' }
  // Without a trump, the advice is the same as for a revealed one.
  const isHidden = trump !== null && !trump.revealed
  return { start: 'No', suit: ledSuit, advice: isHidden ? 'tap any card to send closed' : 'play any card' }
}
