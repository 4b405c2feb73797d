/*
 * Converts between the suit words of the game rules and the single letters used in card drawings.
 */
import type { Suit } from '../engine/rules/cards'

/** First letter of a suit, which the card drawings use as its id. */
export type SuitLetter = 'S' | 'H' | 'D' | 'C'

export const SUIT_LETTER_GLYPHS: Readonly<Record<SuitLetter, string>> = { S: '♠', H: '♥', D: '♦', C: '♣' }

const SUIT_NAMES: Readonly<Record<SuitLetter, Suit>> = { S: 'spades', H: 'hearts', D: 'diamonds', C: 'clubs' }

/**
 * The keys must be lower case, because `toSuitLetter` lowers its input before the lookup.
 */
const LETTERS = new Map<string, SuitLetter>([
  ['spades', 'S'],
  ['s', 'S'],
  ['hearts', 'H'],
  ['h', 'H'],
  ['diamonds', 'D'],
  ['d', 'D'],
  ['clubs', 'C'],
  ['c', 'C'],
])

/**
 * Both "Hearts" and "h" give "H". Anything else, such as the glyph "♥" or an empty string, throws.
 */
export function toSuitLetter(suit: string): SuitLetter {
  const letter = LETTERS.get(suit.toLowerCase())
  if (!letter) throw new Error(`Unknown suit: ${suit}`)
  return letter
}

export function toSuitWord(letter: SuitLetter): Suit {
  return SUIT_NAMES[letter]
}

export function isRedSuitLetter(letter: SuitLetter): boolean {
  return letter === 'H' || letter === 'D'
}
