import type { CSSProperties } from 'react'

/** Every card is drawn in one box and scaled to its width. */
export const CARD_BOX_WIDTH = 700
export const CARD_BOX_HEIGHT = 980

/** What the outermost element of every card drawing carries. */
export function cardSvgProps(width: number, className?: string) {
  const style: CSSProperties = { display: 'block', borderRadius: width * 0.06 }
  return {
    xmlns: 'http://www.w3.org/2000/svg',
    width,
    height: (width * CARD_BOX_HEIGHT) / CARD_BOX_WIDTH,
    viewBox: `0 0 ${CARD_BOX_WIDTH} ${CARD_BOX_HEIGHT}`,
    className,
    style,
  }
}

/**
 * How much of a drawing is worth its price. Hairlines and damask vanish below a few hundredths of a pixel,
 * the noise and blur filters cost more than all the rest together and only show on a card held up close.
 */
export type CardDetail = 'plain' | 'fine' | 'rich'

export function cardDetail(width: number): CardDetail {
  if (width < 90) return 'plain'
  return width < 150 ? 'fine' : 'rich'
}
