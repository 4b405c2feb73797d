/*
 * Selects the promotion for a given moment, words its countdown and remembers dismissals per event
 * id. Times are passed as milliseconds and default to the current time, so callers can supply a
 * shared clock or a fixed moment.
 */
import { readText, writeText } from '../../shell/storage/storage'
import { eventStateAt, HOUR_MS, type TimeWindow } from '../calendar/datedEvent'
import { LIVEOPS_BANNER_EVENTS, type LiveOpsBannerEvent } from './liveOpsCatalogue'

/** Returns the active event for the banner. If several are active, the one that started first is returned. */
export function currentLiveOpsEvent(
  nowMs = Date.now(),
  events: readonly LiveOpsBannerEvent[] = LIVEOPS_BANNER_EVENTS,
): LiveOpsBannerEvent | null {
  // `filter` returns a new array, so `sort` does not touch the catalogue, which is frozen and
  // would throw.
  const [first] = events
    .filter((event) => eventStateAt(event, nowMs) === 'active')
    .sort((a, b) => Date.parse(a.startsAtIso) - Date.parse(b.startsAtIso))
  return first ?? null
}

type EventEnd = Pick<TimeWindow, 'endsAtIso'>

/**
 * Counts full hours only, and stays at 0 after the end.
 */
const liveOpsHoursLeft = ({ endsAtIso }: EventEnd, nowMs = Date.now()): number =>
  Math.max(0, Math.floor((Date.parse(endsAtIso) - nowMs) / HOUR_MS))

const liveOpsDaysLeft = (event: EventEnd, nowMs = Date.now()): number => Math.floor(liveOpsHoursLeft(event, nowMs) / 24)

/**
 * With 90 minutes left there are 0 days and 1 full hour, hence "Final hour"; below 60 minutes the
 * last text applies.
 */
export function liveOpsCountdownText(event: EventEnd, nowMs = Date.now()): string {
  const days = liveOpsDaysLeft(event, nowMs)
  if (days > 0) return days === 1 ? '1 day remaining' : `${days} days remaining`
  const hours = liveOpsHoursLeft(event, nowMs)
  if (hours > 0) return hours === 1 ? 'Final hour' : `${hours} hours remaining`
  return 'Closing soon'
}

const dismissalKey = (eventId: string) => `velmora304.liveops.dismiss.v1:${eventId}`

export const isLiveOpsEventDismissed = (eventId: string): boolean => readText(dismissalKey(eventId)) === '1'

export function dismissLiveOpsEvent(eventId: string): void {
  writeText(dismissalKey(eventId), '1')
}
