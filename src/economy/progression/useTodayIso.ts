/*
 * Feeds the device's date into React as an external store: a timer re-arms itself for each
 * midnight, and a visibility change covers timers that ran late while the page was hidden.
 */
import { useSyncExternalStore } from 'react'
import { localDateIso } from './localDates'

/** Returns the device's date. Updates at midnight, and when the player returns to the page. */
export function useTodayIso(): string {
  return useSyncExternalStore(subscribe, localDateIso)
}

function subscribe(refresh: () => void): () => void {
  let timer: ReturnType<typeof setTimeout>
  const waitForMidnight = () => {
    const now = new Date()
    // The day after the last of a month rolls over, so 31 December gives 1 January.
    const midnight = new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1)
    timer = setTimeout(
      () => {
        refresh()
        waitForMidnight()
      },
      midnight.getTime() - now.getTime() + 50,
    )
  }
  waitForMidnight()
  document.addEventListener('visibilitychange', refresh)
  return () => {
    clearTimeout(timer)
    document.removeEventListener('visibilitychange', refresh)
  }
}
