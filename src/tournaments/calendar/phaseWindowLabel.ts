import type { TimeWindow } from './eventCalendar'
import { parseIsoMs } from './phaseStatus'

const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sept', 'Oct', 'Nov', 'Dec']

/** "18 Jun · 14:00–22:00 UTC" within one day, else "13 Jun – 17 Jun UTC". */
export function phaseWindowLabel({ startsAtIso, endsAtIso }: TimeWindow): string {
  const start = new Date(parseIsoMs(startsAtIso))
  const end = new Date(parseIsoMs(endsAtIso))
  const dayOf = (time: Date) => `${time.getUTCDate()} ${MONTHS[time.getUTCMonth()]}`
  const clockOf = (time: Date) => time.toISOString().slice(11, 16)
  const isOneDay = start.toISOString().slice(0, 10) === end.toISOString().slice(0, 10)
  return isOneDay ? `${dayOf(start)} · ${clockOf(start)}–${clockOf(end)} UTC` : `${dayOf(start)} – ${dayOf(end)} UTC`
}
