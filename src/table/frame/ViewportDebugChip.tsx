import { useEffect, useRef, useState } from 'react'
import { viewportMetrics } from './viewportMetrics'
import './ViewportDebugChip.css'

const pixels = (text: string) => Number.parseFloat(text) || 0

/** Shows the size and the safe area of the screen, for diagnosing layout problems. */
export function ViewportDebugChip() {
  const chip = useRef<HTMLDivElement>(null)
  const [metrics, setMetrics] = useState(() => viewportMetrics(0, 0, [0, 0, 0, 0]))

  useEffect(() => {
    const measure = () => {
      if (!chip.current) return
      // The chip's padding is set to the safe area, because browsers return pixels for a padding but not for a custom
      // property.
      const { paddingTop, paddingRight, paddingBottom, paddingLeft } = getComputedStyle(chip.current)
      const insets = [paddingTop, paddingRight, paddingBottom, paddingLeft].map(pixels)
      setMetrics(viewportMetrics(window.innerWidth, window.innerHeight, insets))
    }
    measure()
    window.addEventListener('resize', measure)
    window.addEventListener('orientationchange', measure)
    return () => {
      window.removeEventListener('resize', measure)
      window.removeEventListener('orientationchange', measure)
    }
  }, [])

  const { vw, vh, scale, orientation, insets } = metrics
  return (
    <div ref={chip} className="viewport-debug" data-testid="viewport-debug-chip" aria-hidden="true">
      <p>
        <span>
          <b>vw</b> {Math.round(vw)}
        </span>
        <span>
          <b>vh</b> {Math.round(vh)}
        </span>
        <span>
          <b>scale</b> {scale.toFixed(3)}
        </span>
        <b>{orientation}</b>
        <span title="safe-area-inset top/right/bottom/left">
          <b>safe</b> {insets.join('·')}
        </span>
      </p>
    </div>
  )
}
