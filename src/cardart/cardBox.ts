import type { CSSProperties } from 'react'

/** All cards are drawn at this size and scaled to their width. */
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
 * How detailed a card is drawn, depending on its size. Fine lines and patterns are invisible on small cards; noise and
 * blur filters take longer to paint than everything else and are visible on large cards only.
 */
export type CardDetail = 'plain' | 'fine' | 'rich'

export function cardDetail(width: number): CardDetail {
  if (width < 90) return 'plain'
  return width < 150 ? 'fine' : 'rich'
}
