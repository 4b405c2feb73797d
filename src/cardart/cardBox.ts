import type { CSSProperties } from 'react'

/** Width and height of the SVG view box in which all cards are drawn. */
export const CARD_BOX_WIDTH = 700
export const CARD_BOX_HEIGHT = 980

/** Returns the attributes of the outermost SVG element of a card. */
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
 * Level of detail of a card, which depends on its size. Fine lines and patterns are invisible on small cards. Noise and
 * blur filters are slow, and are visible only on large cards.
 */
export type CardDetail = 'plain' | 'fine' | 'rich'

export function cardDetail(width: number): CardDetail {
  if (width < 90) return 'plain'
  return width < 150 ? 'fine' : 'rich'
}
