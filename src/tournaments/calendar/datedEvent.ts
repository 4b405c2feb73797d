/** The time from one moment to another. Both belong to it. */
export type TimeWindow = { readonly startsAtIso: string; readonly endsAtIso: string }

/** Whatever happens on a date: a cup, a festival, a week that a banner announces. */
export type DatedEvent = TimeWindow & { readonly id: string; readonly title: string }

export type EventState = 'upcoming' | 'active' | 'ended'

export const HOUR_MS = 3_600_000
export const DAY_MS = 24 * HOUR_MS

export function parseIsoMs(text: string): number {
  const ms = Date.parse(text)
  if (Number.isNaN(ms)) throw new Error(`Invalid ISO date: ${text}`)
  return ms
}

/** Whole days by UTC, so that everybody has the same ones. The event is still on during the last. */
export const wholeDays = (firstDay: string, lastDay: string): TimeWindow => ({
  startsAtIso: `${firstDay}T00:00:00.000Z`,
  endsAtIso: `${lastDay}T23:59:59.999Z`,
})

/** An event without a proper time is never on. */
export function eventStateAt({ startsAtIso, endsAtIso }: TimeWindow, nowMs: number): EventState {
  if (nowMs < Date.parse(startsAtIso)) return 'upcoming'
  return Date.parse(startsAtIso) <= nowMs && nowMs <= Date.parse(endsAtIso) ? 'active' : 'ended'
}
