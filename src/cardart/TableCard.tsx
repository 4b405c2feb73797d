import { memo, useInsertionEffect } from 'react'
import type { Rank } from '../engine/rules/cards'
import { CardBackArtMemo } from './backs/CardBackArt'
import { ClassicBack } from './backs/ClassicBack'
import { DEFAULT_CARD_BACK_ID } from './cardBackCatalogue'
import { cardDetail, cardSvgProps } from './cardBox'
import { DrawnOnce } from './DrawnOnce'
import { CardFace } from './faces/CardFace'
import { installFacePaints } from './faces/facePaints'
import { type SuitLetter, toSuitWord } from './suitLetters'
import { useActiveCardBackId } from './useActiveCardBackId'

type FaceProps = { rank: Rank; suit: SuitLetter; width: number; className?: string; back?: never }
/** Without an id the player's active back is drawn, and follows it when it changes. */
type BackProps = { back: true; cardBackId?: string | null; width: number; className?: string }

export type TableCardProps = FaceProps | BackProps

/** One playing card at a width in pixels, its height in proportion. */
export const TableCard = memo(function TableCard(props: TableCardProps) {
  useInsertionEffect(installFacePaints, [])
  return props.back ? <ClosedCard {...props} /> : <OpenCard {...props} />
})

function OpenCard({ rank, suit, width, className }: FaceProps) {
  const detail = cardDetail(width)
  return (
    <svg {...cardSvgProps(width, className)} data-rank={rank} data-suit={toSuitWord(suit)}>
      {detail === 'rich' ? (
        <CardFace rank={rank} suit={suit} detail={detail} />
      ) : (
        <DrawnOnce name={rank + suit}>
          <CardFace rank={rank} suit={suit} detail="fine" />
        </DrawnOnce>
      )}
    </svg>
  )
}

function ClosedCard({ cardBackId, width, className }: BackProps) {
  const [activeId] = useActiveCardBackId()
  const id = cardBackId ?? activeId
  if (id === DEFAULT_CARD_BACK_ID) return <ClassicBack width={width} className={className} />
  return <CardBackArtMemo cardBackId={id} width={width} className={className} />
}
