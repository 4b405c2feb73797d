import type { PhaseStatus } from './phaseStatus'

export type PhaseStatusLabel = { readonly state: PhaseStatus['kind']; readonly label: string }

/** Returns the text for a status chip. `closedText` is the text for events that have ended. */
export function phaseStatusLabel(status: PhaseStatus, closedText: string): PhaseStatusLabel {
  return { state: status.kind, label: textOf(status, closedText) }
}

function textOf(status: PhaseStatus, closedText: string): string {
  switch (status.kind) {
    case 'live':
      return `${status.phase.name} · Live`
    case 'intermission':
      return `${status.nextPhase.name} · ${status.hoursUntil <= 1 ? 'Starts soon' : `in ${status.hoursUntil}h`}`
    case 'upcoming':
      if (status.daysUntil > 1) return `Opens in ${status.daysUntil} days`
      return `${status.phase.name} · ${status.isToday ? 'Today' : 'Tomorrow'}`
    case 'awaited':
      return status.phase.name
    case 'closed':
      return closedText
    case 'cancelled':
      return 'Cancelled'
  }
}
