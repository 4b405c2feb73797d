import { type MouseEvent, useLayoutEffect, useRef } from 'react'

/** The time in which a player notices that a row has disappeared, and stops tapping its button. */
const REMOVED_MS = 1000
/** A tap within this time was aimed at the row that was there before. Friends change places when they come online. */
const MOVED_MS = 300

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
  useLayoutEffect(() => {
    const previousRows = lastRows.current
    lastRows.current = rows
    if (previousRows.length === 0 || previousRows.join() === rows.join()) return
    const pauseMs = previousRows.every((row) => rows.includes(row)) ? MOVED_MS : REMOVED_MS
    pausedUntilMs.current = Math.max(pausedUntilMs.current, performance.now() + pauseMs)
  })
  return (event) => {
    if (performance.now() >= pausedUntilMs.current) return
    event.preventDefault()
    event.stopPropagation()
    const { target } = event
    if (target instanceof Element) target.closest('button')?.animate?.({ opacity: [0.3, 1] }, 300)
  }
}
