import { type RefObject, useLayoutEffect, useState } from 'react'

/**
 * Returns the scale of the table relative to its design. The layout adapts to each screen; small phones use a slightly
 * smaller scale.
 */
function tableZoom(width: number, height: number): number {
  const grown = Math.min(width / 800, height / 440)
  return grown >= 1 ? grown : Math.min(1, width / 640, height / 340)
}

/** Returns the scale for the space that the phone's notch and the browser's toolbars leave. */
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
