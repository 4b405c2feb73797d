import { compareStrength, type Rank, SUIT_NAMES } from '../../engine/rules/cards'
import { type SuitLetter, toSuitWord } from '../suitLetters'

export type PreviewCard = { rank: Rank; suit: SuitLetter }

export const previewSuitName = (suit: SuitLetter) => SUIT_NAMES[toSuitWord(suit)]

const PREVIEW_FAN = { baseWidth: 150, overlapStep: 0.35, turn: 18, rise: 12 } as const

/** Returns the suits in the order in which a hand is sorted, from left to right. A revealed trump suit comes last. */
export function previewSuitOrder(trumpSuit?: SuitLetter, trumpRevealed = false): SuitLetter[] {
  const order: SuitLetter[] = ['D', 'C', 'H', 'S']
  if (!trumpSuit || !trumpRevealed) return order
  return [...order.filter((suit) => suit !== trumpSuit), trumpSuit]
}

/** Compares cards by suit in the given order, then from weakest to strongest. */
export function comparePreviewCards(order: readonly SuitLetter[], first: PreviewCard, second: PreviewCard): number {
  return order.indexOf(first.suit) - order.indexOf(second.suit) || compareStrength(first, second)
}

export interface FanPosition {
  left: number
  turn: number
  rise: number
}

const rounded = (value: number) => Math.round(value * 100) / 100

/**
 * Returns the width of a fan of cards, and the position of each card from left to right. The cards in the middle are
 * higher than those at the ends.
 */
export function previewFanLayout(
  count: number,
  scale = 1,
): { cardWidth: number; width: number; positions: FanPosition[] } {
  const cardWidth = PREVIEW_FAN.baseWidth * scale
  const step = cardWidth * PREVIEW_FAN.overlapStep
  const positions = Array.from({ length: count }, (_, i) => {
    if (count === 1) return { left: 0, turn: 0, rise: 0 }
    const middle = (count - 1) / 2
    const offset = (i - middle) / middle
    return {
      left: i * step,
      turn: rounded((PREVIEW_FAN.turn / 2) * offset),
      rise: rounded(PREVIEW_FAN.rise * (1 - offset ** 2)),
    }
  })
  return { cardWidth, width: count ? (count - 1) * step + cardWidth : 0, positions }
}
