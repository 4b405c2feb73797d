import { type MouseEvent, useLayoutEffect, useRef } from 'react'

/** A tap within this time was aimed at the row that was there before. Friends change places when they come online. */
const PAUSE_MS = 400
/** Players who tap a busy button again and again need this time to notice that its row has disappeared. */
const REPEATED_TAPS_PAUSE_MS = 1000

/**
 * Returns a handler for `onClickCapture` that ignores taps for a moment after rows with buttons have moved. Without it,
 * players who tap several times on a slow connection would also press the button of the next row. The button blinks if
 * its tap is ignored.
 *
 * @param rows Ids of the rows in their order.
 */
export function useTapPause(rows: readonly string[]): (event: MouseEvent) => void {
  const lastRows = useRef(rows)
  const pausedUntilMs = useRef(0)
  const busyButtonTappedAtMs = useRef(Number.NEGATIVE_INFINITY)
  useLayoutEffect(() => {
    const previousRows = lastRows.current
    lastRows.current = rows
    if (previousRows.length === 0 || previousRows.join() === rows.join()) return
    const now = performance.now()
    const isTappingBusyButton = now < busyButtonTappedAtMs.current + REPEATED_TAPS_PAUSE_MS
    const pauseMs = isTappingBusyButton ? REPEATED_TAPS_PAUSE_MS : PAUSE_MS
    pausedUntilMs.current = Math.max(pausedUntilMs.current, now + pauseMs)
  })
  return (event) => {
    const button = event.target instanceof Element ? event.target.closest('button') : null
    if (button?.getAttribute('aria-disabled') === 'true') busyButtonTappedAtMs.current = performance.now()
    if (performance.now() >= pausedUntilMs.current) return
    event.preventDefault()
    event.stopPropagation()
    button?.animate?.({ opacity: [0.3, 1] }, 300)
  }
}
