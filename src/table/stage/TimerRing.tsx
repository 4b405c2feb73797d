import { useEffect, useLayoutEffect, useRef } from 'react'
import type { SeatId } from '../../engine/rules/seats'
import { usePrefersReducedMotion } from '../../shell/hooks/useMediaQuery'
import { scheduleTurnTimerCues } from './turnTimerCues'
import './TimerRing.css'

/** Below this share of its time a turn is running out. */
const TIMER_WARN_FRACTION = 0.3

interface TimerRingProps {
  seatId: SeatId
  active: boolean
  startedAtMs: number | null
  durationMs: number | null
  /** For a turn without a known start. */
  remaining01?: number
}

const clamp01 = (value: number) => Math.min(1, Math.max(0, value))

/** How often the share is written for those who read it; the ring itself turns without a script. */
const WRITE_EVERY_MS = 500

function write(fill: HTMLElement, remaining: number): void {
  fill.style.setProperty('--ptr-remaining', String(Math.round(remaining * 1000) / 1000))
  const warn = remaining < TIMER_WARN_FRACTION ? '1' : '0'
  if (fill.dataset.warn !== warn) fill.dataset.warn = warn
}

/** Sets the disc to empty over `durationMs`, from where it stands now: the browser turns it beside the page's work. */
function turn({ style }: HTMLElement, durationMs: number, elapsedMs: number): void {
  style.setProperty('--ptr-time', `${durationMs}ms`)
  style.setProperty('--ptr-elapsed', `${-elapsedMs}ms`)
}

/** The time left on a seat's turn. A running turn redraws nothing. */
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
      const share = still ?? 1
      write(element, share)
      // The disc stands still: these thousand milliseconds never pass.
      turn(element, 1000, 1000 * (1 - share))
      return
    }
    const leftMs = () => Math.min(durationMs, Math.max(0, startedAtMs + durationMs - Date.now()))
    turn(element, durationMs, durationMs - leftMs())
    let timer: ReturnType<typeof setTimeout> | undefined
    const step = () => {
      const left = leftMs()
      write(element, left / durationMs)
      // The ring keeps the beat of the table's count of seconds: one frame serves both.
      if (left > 0) timer = setTimeout(step, left % WRITE_EVERY_MS || WRITE_EVERY_MS)
    }
    step()
    return () => clearTimeout(timer)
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
      {active && (
        // A new turn starts with a new disc: one that turns already keeps its own count.
        <div
          key={`${runs} ${startedAtMs} ${durationMs}`}
          ref={fill}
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
