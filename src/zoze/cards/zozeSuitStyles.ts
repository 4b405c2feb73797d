/*
 * Narrows the engine's suit tables to the suits of this game and adds the ink colours; the
 * `Record` types make the compiler reject a suit without an entry.
 */
import { SUIT_COLOUR, SUIT_GLYPHS, SUIT_NAMES } from '../../engine/rules/cards'
import type { ZozeSuit } from '../rules/zozeCards'

export const ZOZE_SUIT_GLYPHS: Readonly<Record<ZozeSuit, string>> = SUIT_GLYPHS
export const ZOZE_SUIT_NAMES: Readonly<Record<ZozeSuit, string>> = SUIT_NAMES
export const ZOZE_SUIT_COLOUR_CLASS: Readonly<Record<ZozeSuit, 'black' | 'red'>> = SUIT_COLOUR

/** Colours of the suits on the ivory card faces. */
export const ZOZE_SUIT_INK: Readonly<Record<ZozeSuit, string>> = {
  spades: '#0d1b16',
  hearts: '#b21f2d',
  diamonds: '#b21f2d',
  clubs: '#0d1b16',
}
