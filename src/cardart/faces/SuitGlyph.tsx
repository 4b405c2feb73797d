/*
 * Draws the path of one suit around the origin; callers place it with `transform`.
 */
import type { SuitLetter } from '../suitLetters'
import { SUIT_PATHS } from './suitPaths'

export function SuitGlyph({ suit, fill, transform }: { suit: SuitLetter; fill: string; transform?: string }) {
  return <path d={SUIT_PATHS[suit]} fill={fill} transform={transform} />
}
