import { isRedSuitLetter, SUIT_LETTER_GLYPHS, type SuitLetter } from '../suitLetters'

/** A suit's glyph in its colour on dark ground. */
export function PreviewSuit({ suit }: { suit: SuitLetter }) {
  return (
    <i className="vp-suit" data-red={isRedSuitLetter(suit)}>
      {SUIT_LETTER_GLYPHS[suit]}
    </i>
  )
}
