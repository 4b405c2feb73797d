import { type RefObject, useLayoutEffect, useState } from 'react'

/** How much larger than its design the table is drawn. It is laid out afresh for each screen; small phones get it a little smaller. */
function tableZoom(width: number, height: number): number {
  const grown = Math.min(width / 800, height / 440)
  return grown >= 1 ? grown : Math.min(1, width / 640, height / 340)
}

/** The zoom for what a phone's notch, its edges and its browser leave to the stage. */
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
