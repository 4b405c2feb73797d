import { type Card, RANK_STRENGTH, type Suit } from '../rules/cards'

/**
 * True if card `a` beats card `b`, as far as a bot can know. Trump cards count only once the trump suit is revealed.
 */
export function botCardBeats(
  a: Card,
  b: Card,
  ledSuit: Suit | undefined,
  trumpSuit: Suit | undefined,
  trumpRevealed: boolean,
): boolean {
  if (trumpRevealed && trumpSuit && (a.suit === trumpSuit) !== (b.suit === trumpSuit)) return a.suit === trumpSuit
  const bothTrumps = trumpRevealed && a.suit === trumpSuit
  if (!bothTrumps && ledSuit) {
    if (a.suit !== ledSuit) return false
    if (b.suit !== ledSuit) return true
  }
  return RANK_STRENGTH[a.rank] > RANK_STRENGTH[b.rank]
}
