import type { CalendarEvent, CalendarEventPhase } from '../calendar/eventCalendar'
import type { PhaseStatus } from '../calendar/phaseStatus'
import { type PhaseStatusLabel, phaseStatusLabel } from '../calendar/phaseStatusLabel'

export const hubStatusLabel = (status: PhaseStatus): PhaseStatusLabel => phaseStatusLabel(status, 'Closed')

export const isSeasonOver = (statuses: readonly PhaseStatus[]): boolean =>
  statuses.every(({ kind }) => kind === 'closed' || kind === 'cancelled')

/**
 * Returns the phase whose dates are shown for an event: the current or next phase, or the last phase after the event.
 */
export function displayPhaseForStatus(event: CalendarEvent, status: PhaseStatus): CalendarEventPhase {
  switch (status.kind) {
    case 'intermission':
      return status.nextPhase
    case 'closed':
    case 'cancelled':
      return event.phases[2]
    default:
      return status.phase
  }
}
