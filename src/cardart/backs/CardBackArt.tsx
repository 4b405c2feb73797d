/*
 * Turns a card back id into a complete SVG: it looks up the visual, installs the fills of that
 * visual, and stacks background, motif and outline. A moving back is rendered as live shapes,
 * while the others go through CachedSvg and can share an image. The title and description give the
 * drawing its accessible name and depend on the visual, not on the requested id.
 */
import { memo, useId, useInsertionEffect } from 'react'
import { CachedSvg } from '../CachedSvg'
import { getCardBackVisual } from '../cardBackCatalogue'
import { cardDetail, cardSvgProps } from '../cardBox'
import { CardBackBackground, CardBackOutline } from './CardBackBackground'
import { CardBackMotif } from './CardBackMotif'
import { cardBackFill, installCardBackDefs } from './cardBackDefs'

export type CardBackArtProps = {
  /** Id of a card back. Unknown ids show the default back. */
  cardBackId: string
  width: number
  className?: string
  /** Shows an animated card back without its animation. */
  suppressAnimation?: boolean
}

export function CardBackArt({ cardBackId, width, className, suppressAnimation = false }: CardBackArtProps) {
  // Several cards can be on one page, so the title and description need ids that are unique to
  // each instance for `aria-labelledby` to find the right ones.
  const id = useId()
  const visual = getCardBackVisual(cardBackId)
  useInsertionEffect(() => installCardBackDefs(visual), [visual])
  const detail = cardDetail(width)
  // Small cards are not animated. The animation would hardly be visible, but two dozen of them would slow down every
  // frame.
  const isMoving = visual.isAnimated && !suppressAnimation && detail !== 'plain'
  // Motifs are drawn around (0, 0). The translation puts that point at the middle of the 700 by
  // 980 box.
  const art = (
    <>
      <CardBackBackground
        detail={detail}
        defs={{
          field: cardBackFill(visual, 'field'),
          damask: cardBackFill(visual, 'damask'),
          damaskOpacity: 0.55,
          shine: cardBackFill(visual, 'shine'),
          shadow: cardBackFill(visual, 'shadow'),
          metal: cardBackFill(visual, 'metal'),
        }}
      />
      <g transform="translate(350 490)">
        <CardBackMotif visual={visual} detail={detail} suppressAnimation={!isMoving} />
      </g>
      <CardBackOutline />
    </>
  )
  // The cache name uses `visual.id`, so unknown ids share the image of the default back. It also
  // needs the detail, because a plain drawing has fewer parts and must not be reused for a larger
  // card. Moving backs bypass the cache, as they have to remain live elements.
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
      {isMoving ? art : <CachedSvg name={`${visual.id}-${detail}`}>{art}</CachedSvg>}
    </svg>
  )
}

/**
 * Skips rendering while the props are unchanged, for instance when only the parent renders again.
 */
export const CardBackArtMemo = memo(CardBackArt)
