import { DAY_MS, eventStateAt, HOUR_MS, parseIsoMs } from './datedEvent'
import type { CalendarEvent, CalendarEventPhase } from './eventCalendar'

/** Status of an event at a given time. The remaining days and hours are rounded up. */
export type PhaseStatus =
  | { readonly kind: 'live'; readonly phase: CalendarEventPhase }
  | {
      readonly kind: 'upcoming'
      readonly phase: CalendarEventPhase
      readonly daysUntil: number
      /** True if the phase starts today in the player's time zone. */
      readonly isToday?: true
    }
  | { readonly kind: 'intermission'; readonly nextPhase: CalendarEventPhase; readonly hoursUntil: number }
  | { readonly kind: 'closed' }
  /**
   * The phase should have started according to the calendar, but it is not known yet whether the cup was seeded. Only
   * `displayedStatus` returns this status.
   */
  | { readonly kind: 'awaited'; readonly phase: CalendarEventPhase }
  /** The event was cancelled, and the player had paid its entry fee. Only `displayedStatus` returns this status. */
  | { readonly kind: 'cancelled' }

export function phaseStatusAt(event: Pick<CalendarEvent, 'phases'>, nowIso: string): PhaseStatus {
  const now = parseIsoMs(nowIso)
  const activePhase = event.phases.find((phase) => eventStateAt(phase, now) === 'active')
  if (activePhase) return { kind: 'live', phase: activePhase }
  const next = event.phases.find((phase) => eventStateAt(phase, now) === 'upcoming')
  if (!next) return { kind: 'closed' }
  const msUntilStart = parseIsoMs(next.startsAtIso) - now
  if (next.key !== 'open')
    return { kind: 'intermission', nextPhase: next, hoursUntil: Math.ceil(msUntilStart / HOUR_MS) }
  const upcoming = { kind: 'upcoming', phase: next, daysUntil: Math.ceil(msUntilStart / DAY_MS) } as const
  return now < midnightBefore(next) ? upcoming : { ...upcoming, isToday: true }
}

/** Returns the midnight before the phase starts, in the player's time zone. */
const midnightBefore = ({ startsAtIso }: CalendarEventPhase): number => new Date(startsAtIso).setHours(0, 0, 0, 0)

/**
 * Returns the time at which the result of `phaseStatusAt` changes next: the start or end of a phase, or the next change
 * of the remaining days or hours.
 */
export function nextStatusChangeMs(event: Pick<CalendarEvent, 'phases'>, nowIso: string): number | undefined {
  const status = phaseStatusAt(event, nowIso)
  switch (status.kind) {
    case 'live':
      return parseIsoMs(status.phase.endsAtIso) + 1
    case 'upcoming':
      if (status.daysUntil === 1 && !status.isToday) return midnightBefore(status.phase)
      return parseIsoMs(status.phase.startsAtIso) - (status.daysUntil - 1) * DAY_MS
    case 'intermission':
      return parseIsoMs(status.nextPhase.startsAtIso) - (status.hoursUntil - 1) * HOUR_MS
    default:
      return undefined
  }
}
