import type { CSSProperties } from 'react'

/** Fills the positioned parent element and lets taps pass through to it. */
export const overContainer: CSSProperties = {
  position: 'absolute',
  inset: 0,
  width: '100%',
  height: '100%',
  pointerEvents: 'none',
}
