import { parseIsoMs, type TimeWindow } from './datedEvent'

const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sept', 'Oct', 'Nov', 'Dec']

/** Returns for example "18 Jun", in UTC. */
export function utcDayLabel(iso: string): string {
  const time = new Date(parseIsoMs(iso))
  return `${time.getUTCDate()} ${MONTHS[time.getUTCMonth()]}`
}

/** Returns for example "21 Jun, 13:59 UTC". */
export const utcMomentLabel = (iso: string): string =>
  `${utcDayLabel(iso)}, ${new Date(parseIsoMs(iso)).toISOString().slice(11, 16)} UTC`

/** Returns for example "13 Jun – 19 Jun", or "21 Jun" for a single day. */
export function dayRangeLabel({ startsAtIso, endsAtIso }: TimeWindow): string {
  const [first, last] = [utcDayLabel(startsAtIso), utcDayLabel(endsAtIso)]
  return first === last ? first : `${first} – ${last}`
}

/** Returns for example "18 Jun · 14:00–22:00 UTC" for times on one day, otherwise "13 Jun – 17 Jun UTC". */
export function phaseWindowLabel({ startsAtIso, endsAtIso }: TimeWindow): string {
  const [start, end] = [startsAtIso, endsAtIso].map((iso) => new Date(parseIsoMs(iso)).toISOString())
  const isOneDay = start!.slice(0, 10) === end!.slice(0, 10)
  return isOneDay
    ? `${utcDayLabel(startsAtIso)} · ${start!.slice(11, 16)}–${end!.slice(11, 16)} UTC`
    : `${utcDayLabel(startsAtIso)} – ${utcDayLabel(endsAtIso)} UTC`
}
