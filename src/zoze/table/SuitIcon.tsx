import { ZOZE_SUIT_COLOUR_CLASS, ZOZE_SUIT_GLYPHS } from '../cards/zozeSuitStyles'
import type { ZozeSuit } from '../rules/zozeCards'

/** The symbol of a suit, for dark backgrounds. Screen readers read the name of the suit beside it instead. */
export const SuitIcon = ({ suit }: { suit: ZozeSuit }) => (
  <span className={`zoze-suit ${ZOZE_SUIT_COLOUR_CLASS[suit]}`} translate="no" aria-hidden="true">
    {ZOZE_SUIT_GLYPHS[suit]}
  </span>
)
