import { useEffect, useState } from 'react'
import type { CalendarEvent } from './eventCalendar'
import { nextStatusChangeMs } from './phaseStatus'

/** Timers stand still while a device sleeps: afterwards the page is right again within this time. */
const LONGEST_WAIT_MS = 60_000

/** The time by which statuses are shown. It moves on when one of these events changes its status. */
export function useEventTime(events: readonly CalendarEvent[], fixedIso?: string): string {
  const [nowIso, setNowIso] = useState(() => new Date().toISOString())
  useEffect(() => {
    if (fixedIso !== undefined) return
    const next = Math.min(...events.map((event) => nextStatusChangeMs(event, nowIso) ?? Number.POSITIVE_INFINITY))
    if (next === Number.POSITIVE_INFINITY) return
    let timer: ReturnType<typeof setTimeout>
    const look = () => {
      const rest = next - Date.now()
      if (rest <= 0) setNowIso(new Date().toISOString())
      else timer = setTimeout(look, Math.min(rest, LONGEST_WAIT_MS))
    }
    look()
    return () => clearTimeout(timer)
  }, [events, fixedIso, nowIso])
  return fixedIso ?? nowIso
}
