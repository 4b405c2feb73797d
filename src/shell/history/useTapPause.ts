import { type MouseEvent, useLayoutEffect, useRef } from 'react'

/** The time in which a player notices that the buttons have moved. */
const PAUSE_MS = 1000

/**
 * Returns a handler for `onClickCapture` that ignores clicks for a moment after buttons have moved. Without it, players
 * who tap several times on a slow connection would also press the button of the next row.
 *
 * @param layout Describes where the buttons are, such as the ids of the rows. Empty while there are none.
 */
export function useTapPause(layout: string): (event: MouseEvent) => void {
  const lastLayout = useRef(layout)
  const movedAtMs = useRef(Number.NEGATIVE_INFINITY)
  useLayoutEffect(() => {
    if (lastLayout.current !== layout && lastLayout.current !== '') movedAtMs.current = performance.now()
    lastLayout.current = layout
  }, [layout])
  return (event) => {
    if (performance.now() - movedAtMs.current >= PAUSE_MS) return
    event.preventDefault()
    event.stopPropagation()
  }
}
