import { useEffect, useLayoutEffect, useRef } from 'react'
import type { SeatId } from '../../engine/rules/seats'
import { usePrefersReducedMotion } from '../../shell/useMediaQuery'
import { scheduleTurnTimerCues } from './turnTimerCues'
import './TimerRing.css'

/** Below this share of its time a turn is running out. */
export const TIMER_WARN_FRACTION = 0.3

interface TimerRingProps {
  seatId: SeatId
  active: boolean
  startedAtMs: number | null
  durationMs: number | null
  /** For a turn without a known start. */
  remaining01?: number
}

const clamp01 = (value: number) => Math.min(1, Math.max(0, value))

/** The eye sees no smaller step, and a frame without one costs nothing. */
const STEPS = 400

function show(fill: HTMLElement, remaining: number): void {
  const share = String(Math.ceil(remaining * STEPS) / STEPS)
  if (fill.style.getPropertyValue('--ptr-remaining') !== share) fill.style.setProperty('--ptr-remaining', share)
  const warn = remaining < TIMER_WARN_FRACTION ? '1' : '0'
  if (fill.dataset.warn !== warn) fill.dataset.warn = warn
}

/** The time left on a seat's turn. It writes the page itself, frame by frame, so that a running turn redraws nothing. */
export function TimerRing({ seatId, active, startedAtMs, durationMs, remaining01 = 1 }: TimerRingProps) {
  const fill = useRef<HTMLDivElement>(null)
  const reduced = usePrefersReducedMotion()
  const isTimed = startedAtMs !== null && durationMs !== null && durationMs > 0
  const runs = active && isTimed && !reduced
  const still = runs ? null : clamp01(remaining01)

  useLayoutEffect(() => {
    const element = fill.current
    if (!element || !active) return
    if (still !== null || startedAtMs === null || durationMs === null) {
      show(element, still ?? 1)
      return
    }
    let frame = 0
    const step = () => {
      const remaining = 1 - clamp01((Date.now() - startedAtMs) / durationMs)
      show(element, remaining)
      if (remaining > 0) frame = requestAnimationFrame(step)
    }
    step()
    return () => cancelAnimationFrame(frame)
  }, [active, startedAtMs, durationMs, still])

  useEffect(() => {
    if (active && startedAtMs !== null && durationMs !== null) {
      return scheduleTurnTimerCues({ startedAtMs, durationMs, seatId })
    }
  }, [active, startedAtMs, durationMs, seatId])

  const mode = !active ? 'off' : reduced ? 'reduced' : runs ? 'raf' : 'static'
  return (
    <div
      className="pt-timer-ring"
      data-testid={`pt-timer-ring-${seatId}`}
      data-active={active ? '1' : '0'}
      data-mode={mode}
      aria-hidden="true"
    >
      {active && <div ref={fill} className="pt-timer-ring__fill" data-testid={`pt-timer-ring-fill-${seatId}`} />}
    </div>
  )
}
