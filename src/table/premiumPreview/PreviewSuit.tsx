import { isRedSuitLetter, SUIT_LETTER_GLYPHS, type SuitLetter } from '../../cardart/suitLetters'

/** A suit's glyph in its colour on dark ground. */
export function PreviewSuit({ suit }: { suit: SuitLetter }) {
  return (
    <i className="vp-suit" data-red={isRedSuitLetter(suit)}>
      {SUIT_LETTER_GLYPHS[suit]}
    </i>
  )
}
