/*
 * Supplies a fixed hand of five cards to the fan with its default measures.
 */
import { HeldCards } from './HeldCards'

const HAND = [
  { rank: 'A', suit: 'C' },
  { rank: 'K', suit: 'H' },
  { rank: 'J', suit: 'S' },
  { rank: '9', suit: 'D' },
  { rank: 'Q', suit: 'C' },
] as const

export const QuickPlayArt = () => <HeldCards cards={HAND} />
