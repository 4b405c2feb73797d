import { type RefObject, useLayoutEffect } from 'react'
import { ARTBOARD_HEIGHT, ARTBOARD_WIDTH } from './tableGeometry'

/** How much the artboard is scaled to fit a box; `null` for a box that is hidden or not laid out yet. */
export function artboardScale(width: number, height: number): number | null {
  return width > 0 && height > 0 ? Math.min(width / ARTBOARD_WIDTH, height / ARTBOARD_HEIGHT) : null
}

/** Keeps the artboard as large as its box allows, by one transform and without a redraw. */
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
