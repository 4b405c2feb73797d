import { memo, useId, useInsertionEffect } from 'react'
import { getCardBackVisual } from '../cardBackCatalogue'
import { cardDetail, cardSvgProps } from '../cardBox'
import { DrawnOnce } from '../DrawnOnce'
import { BackGround, BackRim } from './BackGround'
import { backPaint, installBackPaints } from './backPaints'
import { CardBackMotif } from './CardBackMotif'

export type CardBackArtProps = {
  /** Id of a card back. Unknown ids show the default back. */
  cardBackId: string
  width: number
  className?: string
  /** Shows an animated card back without its animation. */
  suppressAnimation?: boolean
}

export function CardBackArt({ cardBackId, width, className, suppressAnimation = false }: CardBackArtProps) {
  const id = useId()
  const visual = getCardBackVisual(cardBackId)
  useInsertionEffect(() => installBackPaints(visual), [visual])
  const detail = cardDetail(width)
  // Small cards are not animated: nobody would see the animation, but two dozen of them would slow down every frame.
  const moving = visual.isAnimated && !suppressAnimation && detail !== 'plain'
  const art = (
    <>
      <BackGround
        detail={detail}
        paints={{
          field: backPaint(visual, 'field'),
          damask: backPaint(visual, 'damask'),
          damaskOpacity: 0.55,
          shine: backPaint(visual, 'shine'),
          shadow: backPaint(visual, 'shadow'),
          metal: backPaint(visual, 'metal'),
        }}
      />
      <g transform="translate(350 490)">
        <CardBackMotif visual={visual} detail={detail} suppressAnimation={!moving} />
      </g>
      <BackRim />
    </>
  )
  return (
    <svg
      {...cardSvgProps(width, className)}
      role="img"
      aria-labelledby={`${id}-title ${id}-desc`}
      data-card-back-id={visual.id}
      data-card-back-motif={visual.motif}
      data-card-back-rarity={visual.rarity}
      data-card-back-animated={visual.isAnimated}
    >
      <title id={`${id}-title`}>{`${visual.name} card back (${visual.rarity})`}</title>
      <desc id={`${id}-desc`}>{visual.tagline}</desc>
      {moving ? art : <DrawnOnce name={`${visual.id}-${detail}`}>{art}</DrawnOnce>}
    </svg>
  )
}

export const CardBackArtMemo = memo(CardBackArt)
