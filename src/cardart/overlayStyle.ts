import type { CSSProperties } from 'react'

/** Style of an element that covers its positioned parent, but does not receive taps. */
export const OVERLAY_STYLE: CSSProperties = {
  position: 'absolute',
  inset: 0,
  width: '100%',
  height: '100%',
  pointerEvents: 'none',
}
