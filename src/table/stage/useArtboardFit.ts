import { type RefObject, useLayoutEffect } from 'react'
import { ARTBOARD_HEIGHT, ARTBOARD_WIDTH } from './tableGeometry'

/** Returns the scale at which the artboard fits a box; `null` if the box is hidden or has no layout yet. */
export function artboardScale(width: number, height: number): number | null {
  return width > 0 && height > 0 ? Math.min(width / ARTBOARD_WIDTH, height / ARTBOARD_HEIGHT) : null
}

/** Scales the artboard to the size of its box with a CSS transform, without a React render. */
export function useArtboardFit(box: RefObject<HTMLElement | null>, artboard: RefObject<HTMLElement | null>): void {
  useLayoutEffect(() => {
    const outer = box.current
    const inner = artboard.current
    if (!outer || !inner) return
    const rescale = () => {
      const scale = artboardScale(outer.clientWidth, outer.clientHeight)
      if (scale !== null) inner.style.transform = `translate(-50%, -50%) scale(${scale})`
    }
    rescale()
    if (typeof ResizeObserver === 'undefined') return
    const observer = new ResizeObserver(rescale)
    observer.observe(outer)
    return () => observer.disconnect()
  }, [box, artboard])
}
