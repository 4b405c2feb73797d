import type { CalendarEvent } from '../calendar/eventCalendar'
import { type PhaseStatus, phaseStatusAt } from '../calendar/phaseStatus'
import type { OwnPart } from '../entry/ownCups'
import type { DrawnCup } from './useDrawnCups'

/** Where an event stands for this player: a cup that was given up is cancelled for those who had paid, else closed. */
export function shownStatus(event: CalendarEvent, nowIso: string, part?: OwnPart, cup?: DrawnCup): PhaseStatus {
  if (cup?.isCancelled) return { kind: part?.kind === 'entered' ? 'cancelled' : 'closed' }
  return phaseStatusAt(event, nowIso)
}
