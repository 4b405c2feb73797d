import { useInsertionEffect } from 'react'
import { CardBackArtMemo } from './backs/CardBackArt'
import { ClassicBack } from './backs/ClassicBack'
import { DEFAULT_CARD_BACK_ID } from './cardBackCatalogue'
import { installFacePaints } from './faces/facePaints'
import { useActiveCardBackId } from './useActiveCardBackId'

/** Without an id the player's active back is drawn, and follows it when it changes. */
export type ClosedCardProps = { cardBackId?: string | null; width: number; className?: string }

/** The back of a card. Pages that show nothing else stay free of the faces. */
export function ClosedCard({ cardBackId, width, className }: ClosedCardProps) {
  useInsertionEffect(installFacePaints, [])
  const [activeId] = useActiveCardBackId()
  const id = cardBackId ?? activeId
  if (id === DEFAULT_CARD_BACK_ID) return <ClassicBack width={width} className={className} />
  return <CardBackArtMemo cardBackId={id} width={width} className={className} />
}
