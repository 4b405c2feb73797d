import { isRedSuitLetter, SUIT_LETTER_GLYPHS, type SuitLetter } from '../suitLetters'

/** The symbol of a suit, in its colour for dark backgrounds. */
export function PreviewSuit({ suit }: { suit: SuitLetter }) {
  return (
    <i className="vp-suit" data-red={isRedSuitLetter(suit)}>
      {SUIT_LETTER_GLYPHS[suit]}
    </i>
  )
}
