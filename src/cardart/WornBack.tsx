import { CardBackArtMemo } from './backs/CardBackArt'
import { DEFAULT_CARD_BACK_ID } from './cardBackCatalogue'
import { useActiveCardBackId } from './useActiveCardBackId'

/** The player's own back, to be laid over a small closed card. The classic one leaves the card in the deck's colours. */
export function WornBack({ width }: { width: number }) {
  const [id] = useActiveCardBackId()
  if (id === DEFAULT_CARD_BACK_ID) return null
  return <CardBackArtMemo cardBackId={id} width={width} className="worn-back" suppressAnimation />
}
