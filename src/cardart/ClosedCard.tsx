import { useInsertionEffect } from 'react'
import { CardBackArtMemo } from './backs/CardBackArt'
import { ClassicBack } from './backs/ClassicBack'
import { DEFAULT_CARD_BACK_ID } from './cardBackCatalogue'
import { installFacePaints } from './faces/facePaints'
import { useActiveCardBackId } from './useActiveCardBackId'

/** Without `cardBackId`, the card shows the player's equipped back and updates when that changes. */
export type ClosedCardProps = { cardBackId?: string | null; width: number; className?: string }

/** The back of a card. It is a component of its own so that pages with closed cards only do not load the card faces. */
export function ClosedCard({ cardBackId, width, className }: ClosedCardProps) {
  useInsertionEffect(installFacePaints, [])
  const [activeId] = useActiveCardBackId()
  const id = cardBackId ?? activeId
  if (id === DEFAULT_CARD_BACK_ID) return <ClassicBack width={width} className={className} />
  return <CardBackArtMemo cardBackId={id} width={width} className={className} />
}
