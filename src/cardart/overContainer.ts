import type { CSSProperties } from 'react'

/** Fills the positioned element around a drawing, and leaves its taps to it. */
export const overContainer: CSSProperties = {
  position: 'absolute',
  inset: 0,
  width: '100%',
  height: '100%',
  pointerEvents: 'none',
}
