import type { CalendarEvent } from '../calendar/eventCalendar'
import { type PhaseStatus, phaseStatusAt } from '../calendar/phaseStatus'
import type { OwnPart } from '../entry/ownCups'
import type { DrawnCup } from './useDrawnCups'

/**
 * Where an event stands for this player: a cup that was given up is cancelled for those who had paid, else closed.
 * `cup` is null where none is drawn, and undefined as long as nobody knows.
 */
export function shownStatus(
  event: CalendarEvent,
  nowIso: string,
  part: OwnPart | undefined,
  cup: DrawnCup | null | undefined,
): PhaseStatus {
  if (cup?.isCancelled) return { kind: part?.kind === 'entered' ? 'cancelled' : 'closed' }
  const status = phaseStatusAt(event, nowIso)
  if (cup !== undefined) return status
  if (status.kind === 'intermission') return { kind: 'awaited', phase: status.nextPhase }
  return status.kind === 'live' && status.phase.key !== 'open' ? { kind: 'awaited', phase: status.phase } : status
}
