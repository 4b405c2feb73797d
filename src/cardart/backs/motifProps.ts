import type { CardBackRecord } from '../cardBackCatalogue'
import type { CardDetail } from '../cardBox'

/** The origin of a motif is the centre of the card. */
export type MotifProps = { visual: CardBackRecord; detail: CardDetail; suppressAnimation?: boolean }
