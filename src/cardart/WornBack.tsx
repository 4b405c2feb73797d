import { CardBackArtMemo } from './backs/CardBackArt'
import { DEFAULT_CARD_BACK_ID } from './cardBackCatalogue'
import { useActiveCardBackId } from './useActiveCardBackId'

/**
 * The player's equipped card back, for use on top of a small closed card. With the default back it renders nothing, and
 * the card keeps the deck's colours.
 */
export function WornBack({ width }: { width: number }) {
  const [id] = useActiveCardBackId()
  if (id === DEFAULT_CARD_BACK_ID) return null
  return <CardBackArtMemo cardBackId={id} width={width} className="worn-back" suppressAnimation />
}
