/** A period of time that includes its start and end. */
export type TimeWindow = { readonly startsAtIso: string; readonly endsAtIso: string }

/** An event with a date: a tournament, a festival or a promotion. */
export type DatedEvent = TimeWindow & { readonly id: string; readonly title: string }

export type EventState = 'upcoming' | 'active' | 'ended'

export const HOUR_MS = 3_600_000
export const DAY_MS = 24 * HOUR_MS

export function parseIsoMs(text: string): number {
  const ms = Date.parse(text)
  if (Number.isNaN(ms)) throw new Error(`Invalid ISO date: ${text}`)
  return ms
}

/**
 * Returns the period from the start of the first day to the end of the last day. Days are in UTC, so that they are the
 * same for all players.
 */
export const wholeDays = (firstDay: string, lastDay: string): TimeWindow => ({
  startsAtIso: `${firstDay}T00:00:00.000Z`,
  endsAtIso: `${lastDay}T23:59:59.999Z`,
})

/** Returns whether an event is upcoming, active or ended. Events with invalid times are never active. */
export function eventStateAt({ startsAtIso, endsAtIso }: TimeWindow, nowMs: number): EventState {
  if (nowMs < Date.parse(startsAtIso)) return 'upcoming'
  return Date.parse(startsAtIso) <= nowMs && nowMs <= Date.parse(endsAtIso) ? 'active' : 'ended'
}
