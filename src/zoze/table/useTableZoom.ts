import { type RefObject, useLayoutEffect, useState } from 'react'

/**
 * Returns the scale of the table, where 1 is the size for which it was designed. Large screens and very small phones
 * need another scale; between them only the layout adapts.
 */
function tableZoom(width: number, height: number): number {
  const largeScreenZoom = Math.min(width / 800, height / 440)
  return largeScreenZoom >= 1 ? largeScreenZoom : Math.min(1, width / 640, height / 340)
}

/** Returns the scale that fits the table to its element, and updates it when the size of this element changes. */
export function useTableZoom(stage: RefObject<HTMLElement | null>): number {
  const [zoom, setZoom] = useState(1)
  useLayoutEffect(() => {
    const box = stage.current
    if (!box || typeof ResizeObserver === 'undefined') return
    const measure = () => {
      const { clientWidth, clientHeight } = box
      if (clientWidth > 0 && clientHeight > 0) setZoom(Math.round(tableZoom(clientWidth, clientHeight) * 100) / 100)
    }
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(box)
    return () => observer.disconnect()
  }, [stage])
  return zoom
}
