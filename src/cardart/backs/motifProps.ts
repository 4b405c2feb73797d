import type { CardBackRecord } from '../cardBackCatalogue'
import type { CardDetail } from '../cardBox'

/** Motifs draw around the middle of the card. */
export type MotifProps = { visual: CardBackRecord; detail: CardDetail; suppressAnimation?: boolean }
