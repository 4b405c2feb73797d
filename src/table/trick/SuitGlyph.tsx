import { SUIT_GLYPHS, SUIT_IS_RED, type Suit } from '../../engine/rules/cards'
import { useCx } from '../profile/useCx'
import './trickNotes.css'

/** The symbol of a suit, in its colour for dark backgrounds. */
export function SuitGlyph({ suit }: { suit: Suit }) {
  const cx = useCx()
  return (
    <span className={cx('pt-suit', SUIT_IS_RED[suit] && 'pt-red')} role="img" aria-label={suit} translate="no">
      {SUIT_GLYPHS[suit]}
    </span>
  )
}
