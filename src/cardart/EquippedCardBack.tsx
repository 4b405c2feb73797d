import { CardBackArtMemo } from './backs/CardBackArt'
import { DEFAULT_CARD_BACK_ID } from './cardBackCatalogue'
import { useActiveCardBackId } from './useActiveCardBackId'

/**
 * The player's equipped card back, placed on top of a small closed card. Renders nothing for the default back, so that
 * the closed card keeps the colours of the deck.
 */
export function EquippedCardBack({ width }: { width: number }) {
  const [id] = useActiveCardBackId()
  if (id === DEFAULT_CARD_BACK_ID) return null
  return <CardBackArtMemo cardBackId={id} width={width} className="worn-back" suppressAnimation />
}
