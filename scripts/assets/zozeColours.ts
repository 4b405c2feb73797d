import type { CSSProperties } from 'react'

/** The colours that the drawings of Zoze use on its pages. */
export const ZOZE_COLOURS = {
  '--gold': '#cf9f3e',
  '--gold-2': '#f3d894',
  '--zoze-night': '#1c3450',
  '--zoze-felt-2': '#5a1b25',
} as CSSProperties
