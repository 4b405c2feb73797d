/*
 * Chooses between a closed and a face-up card by the `back` prop. Closed cards are handed on to
 * ClosedCard. Face-up cards are drawn here, directly at rich detail and otherwise through
 * CachedSvg, so that cards with the same rank and suit can share one image.
 */
import { memo, useInsertionEffect } from 'react'
import type { Rank } from '../engine/rules/cards'
import { CachedSvg } from './CachedSvg'
import { ClosedCard, type ClosedCardProps } from './ClosedCard'
import { cardDetail, cardSvgProps } from './cardBox'
import { CardFace } from './faces/CardFace'
import { installCardFaceDefs } from './faces/cardFaceDefs'
import { type SuitLetter, toSuitWord } from './suitLetters'

/**
 * `never` rules out `back` here, so testing `props.back` narrows the union to one of the two
 * shapes.
 */
type FaceProps = { rank: Rank; suit: SuitLetter; width: number; className?: string; back?: never }
type BackProps = ClosedCardProps & { back: true }

export type TableCardProps = FaceProps | BackProps

/** A playing card, `width` pixels wide with a fixed aspect ratio. */
export const TableCard = memo(function TableCard(props: TableCardProps) {
  // Insertion effects run before the browser paints, so the fills can be in place when the card
  // first appears.
  useInsertionEffect(installCardFaceDefs, [])
  return props.back ? <ClosedCard {...props} /> : <FaceUpCard {...props} />
})

function FaceUpCard({ rank, suit, width, className }: FaceProps) {
  // The cache name holds only rank and suit, such as `10S`. Every width that is not rich must
  // therefore give the same drawing, which is why `fine` is fixed below.
  const detail = cardDetail(width)
  return (
    <svg {...cardSvgProps(width, className)} data-rank={rank} data-suit={toSuitWord(suit)}>
      {detail === 'rich' ? (
        <CardFace rank={rank} suit={suit} detail={detail} />
      ) : (
        <CachedSvg name={rank + suit}>
          <CardFace rank={rank} suit={suit} detail="fine" />
        </CachedSvg>
      )}
    </svg>
  )
}
