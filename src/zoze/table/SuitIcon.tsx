import { ZOZE_SUIT_COLOUR_CLASS, ZOZE_SUIT_GLYPHS } from '../cards/zozeSuitStyles'
import type { ZozeSuit } from '../rules/zozeCards'

/** The symbol of a suit, for dark backgrounds. */
export const SuitIcon = ({ suit }: { suit: ZozeSuit }) => (
  <span className={`zoze-suit ${ZOZE_SUIT_COLOUR_CLASS[suit]}`} translate="no">
    {ZOZE_SUIT_GLYPHS[suit]}
  </span>
)
