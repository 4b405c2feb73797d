import { useEffect, useLayoutEffect, useRef } from 'react'
import type { SeatId } from '../../engine/rules/seats'
import { usePrefersReducedMotion } from '../../shell/hooks/useMediaQuery'
import { scheduleTurnTimerCues } from './turnTimerCues'
import './TimerRing.css'

/** When less than this fraction of the time remains, the ring changes its colour. */
const TIMER_WARN_FRACTION = 0.3

interface TimerRingProps {
  seatId: SeatId
  active: boolean
  startedAtMs: number | null
  durationMs: number | null
  /** The remaining fraction of the turn's time, from 0 to 1. Used only if the start of the turn is unknown. */
  remaining01?: number
}

const clamp01 = (value: number) => Math.min(1, Math.max(0, value))

/** How often the remaining fraction and the warning colour are updated. The ring itself is a CSS animation. */
const UPDATE_INTERVAL_MS = 500

function showRemaining(fill: HTMLElement, remaining: number): void {
  fill.style.setProperty('--ptr-remaining', String(Math.round(remaining * 1000) / 1000))
  const warn = remaining < TIMER_WARN_FRACTION ? '1' : '0'
  if (fill.dataset.warn !== warn) fill.dataset.warn = warn
}

/** Sets the position of the CSS animation that empties the ring within `durationMs`. */
function setRingPosition({ style }: HTMLElement, durationMs: number, elapsedMs: number): void {
  style.setProperty('--ptr-time', `${durationMs}ms`)
  style.setProperty('--ptr-elapsed', `${-elapsedMs}ms`)
}

/**
 * A ring that shows the remaining time of a seat's turn. CSS animates it, so React does not render it again during the
 * turn.
 */
export function TimerRing({ seatId, active, startedAtMs, durationMs, remaining01 = 1 }: TimerRingProps) {
  const ring = useRef<HTMLDivElement>(null)
  const reduced = usePrefersReducedMotion()
  const isTimed = startedAtMs !== null && durationMs !== null && durationMs > 0
  const isAnimated = active && isTimed && !reduced
  const fixedShare = isAnimated ? null : clamp01(remaining01)

  useLayoutEffect(() => {
    const element = ring.current
    if (!element || !active) return
    if (fixedShare !== null || startedAtMs === null || durationMs === null) {
      const share = fixedShare ?? 1
      showRemaining(element, share)
      // Shows the ring without an animation. Any duration works, because only the ratio of the two values counts.
      setRingPosition(element, 1000, 1000 * (1 - share))
      return
    }
    const leftMs = () => Math.min(durationMs, Math.max(0, startedAtMs + durationMs - Date.now()))
    setRingPosition(element, durationMs, durationMs - leftMs())
    let timer: ReturnType<typeof setTimeout> | undefined
    const step = () => {
      const left = leftMs()
      showRemaining(element, left / durationMs)
      // The steps coincide with the table's countdown of whole seconds, so that both updates share a frame.
      if (left > 0) timer = setTimeout(step, left % UPDATE_INTERVAL_MS || UPDATE_INTERVAL_MS)
    }
    step()
    return () => clearTimeout(timer)
  }, [active, startedAtMs, durationMs, fixedShare])

  useEffect(() => {
    if (active && startedAtMs !== null && durationMs !== null) {
      return scheduleTurnTimerCues({ startedAtMs, durationMs, seatId })
    }
  }, [active, startedAtMs, durationMs, seatId])

  const mode = !active ? 'off' : reduced ? 'reduced' : isAnimated ? 'raf' : 'static'
  return (
    <div
      className="pt-timer-ring"
      data-testid={`pt-timer-ring-${seatId}`}
      data-active={active ? '1' : '0'}
      data-mode={mode}
      aria-hidden="true"
    >
      {active && (
        // The key restarts the CSS animation for a new turn.
        <div
          key={`${isAnimated} ${startedAtMs} ${durationMs}`}
          ref={ring}
          className="pt-timer-ring__fill"
          data-testid={`pt-timer-ring-fill-${seatId}`}
        >
          <span className="pt-timer-ring__half">
            <i className="pt-timer-ring__disc" />
          </span>
          <span className="pt-timer-ring__half pt-timer-ring__half--left">
            <i className="pt-timer-ring__disc" />
          </span>
        </div>
      )}
    </div>
  )
}
