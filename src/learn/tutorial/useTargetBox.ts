import { useEffect, useState } from 'react'

export interface TargetBox {
  readonly top: number
  readonly left: number
  readonly width: number
  readonly height: number
}

const MARGIN_PX = 6
/** Cards fan out and the table is scaled without any event. */
const POLL_MS = 240

function boxOf(selector: string): TargetBox | null {
  const rect = document.querySelector(selector)?.getBoundingClientRect()
  if (!rect || rect.width === 0 || rect.height === 0) return null
  return {
    top: rect.top - MARGIN_PX,
    left: rect.left - MARGIN_PX,
    width: rect.width + 2 * MARGIN_PX,
    height: rect.height + 2 * MARGIN_PX,
  }
}

const isSame = (a: TargetBox | null, b: TargetBox | null) =>
  a === b ||
  (a !== null && b !== null && a.top === b.top && a.left === b.left && a.width === b.width && a.height === b.height)

/** Where an element stands on the screen with a little room around it; `null` while it is not to be seen. */
export function useTargetBox(selector: string | null): TargetBox | null {
  const [box, setBox] = useState<TargetBox | null>(null)

  useEffect(() => {
    if (selector === null) return
    let frame = 0
    const measure = () => {
      cancelAnimationFrame(frame)
      frame = requestAnimationFrame(() => {
        const next = boxOf(selector)
        setBox((before) => (isSame(before, next) ? before : next))
      })
    }
    measure()
    const target = document.querySelector(selector)
    const resized = new ResizeObserver(measure)
    if (target) resized.observe(target)
    const moved = new MutationObserver(measure)
    moved.observe(document.body, {
      attributeFilter: ['style', 'class', 'data-card-state'],
      childList: true,
      subtree: true,
    })
    window.addEventListener('resize', measure)
    window.addEventListener('orientationchange', measure)
    const poll = setInterval(measure, POLL_MS)
    return () => {
      cancelAnimationFrame(frame)
      resized.disconnect()
      moved.disconnect()
      window.removeEventListener('resize', measure)
      window.removeEventListener('orientationchange', measure)
      clearInterval(poll)
      setBox(null)
    }
  }, [selector])

  return box
}
