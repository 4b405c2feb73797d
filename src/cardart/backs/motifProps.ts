import type { CardBackRecord } from '../cardBackCatalogue'
import type { CardDetail } from '../cardBox'

/** Props of the drawing in the centre of a card back. Its origin is the centre of the card. */
export type MotifProps = { visual: CardBackRecord; detail: CardDetail; suppressAnimation?: boolean }
