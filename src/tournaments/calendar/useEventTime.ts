import { useEffect, useState } from 'react'
import type { CalendarEvent } from './eventCalendar'
import { nextStatusChangeMs } from './phaseStatus'

/** Maximum duration of a timer. Timers stop while a device sleeps, so a longer one could fire much too late. */
const MAX_TIMER_MS = 60_000

/**
 * Returns the current time for event statuses. To avoid needless rendering, the value changes only when the status of
 * an event changes. `clockOffsetMs` is added to the time of the device.
 */
export function useEventTime(events: readonly CalendarEvent[], fixedIso?: string, clockOffsetMs = 0): string {
  const readTime = () => ({ iso: new Date(Date.now() + clockOffsetMs).toISOString(), clockOffsetMs })
  const [time, setTime] = useState(readTime)
  if (time.clockOffsetMs !== clockOffsetMs) setTime(readTime())
  const nowIso = time.iso
  // biome-ignore lint/correctness/useExhaustiveDependencies: `readTime` depends only on `clockOffsetMs`
  useEffect(() => {
    if (fixedIso !== undefined) return
    const next = Math.min(...events.map((event) => nextStatusChangeMs(event, nowIso) ?? Number.POSITIVE_INFINITY))
    if (next === Number.POSITIVE_INFINITY) return
    let timer: ReturnType<typeof setTimeout>
    const updateWhenDue = () => {
      const remainingMs = next - clockOffsetMs - Date.now()
      if (remainingMs <= 0) setTime(readTime())
      else timer = setTimeout(updateWhenDue, Math.min(remainingMs, MAX_TIMER_MS))
    }
    updateWhenDue()
    return () => clearTimeout(timer)
  }, [events, fixedIso, nowIso, clockOffsetMs])
  return fixedIso ?? nowIso
}
