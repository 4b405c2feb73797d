import type { CalendarEvent } from '../calendar/eventCalendar'
import { type PhaseStatus, phaseStatusAt } from '../calendar/phaseStatus'
import type { OwnEntryState } from '../entry/ownCups'
import type { SeededCup } from './useSeededCups'

/**
 * Returns an event's status as shown to the player. A cancelled event is "cancelled" for players who had paid the entry
 * fee, and "closed" for others. `cup` is null before the seeding, and undefined until the cups are loaded.
 */
export function displayedStatus(
  event: CalendarEvent,
  nowIso: string,
  ownEntry: OwnEntryState | undefined,
  cup: SeededCup | null | undefined,
): PhaseStatus {
  if (cup?.isCancelled) return { kind: ownEntry?.kind === 'entered' ? 'cancelled' : 'closed' }
  const status = phaseStatusAt(event, nowIso)
  if (cup !== undefined) return status
  if (status.kind === 'intermission') return { kind: 'awaited', phase: status.nextPhase }
  return status.kind === 'live' && status.phase.key !== 'open' ? { kind: 'awaited', phase: status.phase } : status
}
