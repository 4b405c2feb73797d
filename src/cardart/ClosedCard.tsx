import { useInsertionEffect } from 'react'
import { CardBackArtMemo } from './backs/CardBackArt'
import { ClassicBack } from './backs/ClassicBack'
import { DEFAULT_CARD_BACK_ID } from './cardBackCatalogue'
import { installCardFaceDefs } from './faces/cardFaceDefs'
import { useActiveCardBackId } from './useActiveCardBackId'

/** Without `cardBackId`, the card shows the card back that the player has equipped. */
export type ClosedCardProps = { cardBackId?: string | null; width: number; className?: string }

/**
 * A card that shows its back. Pages that contain only such cards can import this component without loading the drawings
 * of the card faces.
 */
export function ClosedCard({ cardBackId, width, className }: ClosedCardProps) {
  useInsertionEffect(installCardFaceDefs, [])
  const [activeId] = useActiveCardBackId()
  const id = cardBackId ?? activeId
  if (id === DEFAULT_CARD_BACK_ID) return <ClassicBack width={width} className={className} />
  return <CardBackArtMemo cardBackId={id} width={width} className={className} />
}
