import type { CalendarEvent, CalendarEventPhase } from '../calendar/eventCalendar'
import type { PhaseStatus } from '../calendar/phaseStatus'
import { type PhaseStatusLabel, phaseStatusLabel } from '../calendar/phaseStatusLabel'
import { utcDayLabel, utcMomentLabel } from '../calendar/phaseWindowLabel'
import { compactNumberText, compactSignedText, wholeNumberText } from '../prizes/coinTexts'

export const eventStatusLabel = (status: PhaseStatus): PhaseStatusLabel => phaseStatusLabel(status, 'Event closed')

/** Returns the phase that is being played or comes next; null after the event. */
export function currentPhaseOf(status: PhaseStatus): CalendarEventPhase | null {
  switch (status.kind) {
    case 'intermission':
      return status.nextPhase
    case 'closed':
    case 'cancelled':
      return null
    default:
      return status.phase
  }
}

/** Returns for example "304K" or "1.3M". */
export const compactPrizeFigure = (coins: number): string => compactNumberText(coins).replace('k', 'K')

export const ordinalLabel = (place: number): string => `${place}${{ 1: 'st', 2: 'nd', 3: 'rd' }[place] ?? 'th'}`

export type PhaseEntryChip = { readonly text: string; readonly tone: 'entry' | 'neutral'; readonly aria: string }

export function phaseEntryChip({ key }: Pick<CalendarEventPhase, 'key'>, entryCoinsPerPlayer: number): PhaseEntryChip {
  if (key === 'open') {
    return {
      text: `Entry · ${compactSignedText(entryCoinsPerPlayer)}/player`,
      tone: 'entry',
      aria: `Open Round entry costs ${wholeNumberText(entryCoinsPerPlayer)} Velmora Coins per player, paid once.`,
    }
  }
  const name = key === 'cup' ? 'Cup Bracket' : 'Final Table'
  return { text: 'No extra entry', tone: 'neutral', aria: `${name} has no additional entry fee for qualified players.` }
}

/** Returns a text about the time of the seeding, or null after the seeding. */
export function seedingText(event: CalendarEvent, status: PhaseStatus): string | null {
  const isBeforeSeeding = status.kind === 'upcoming' || (status.kind === 'live' && status.phase.key === 'open')
  return isBeforeSeeding ? `Seeding opens ${utcDayLabel(event.phases[0].endsAtIso)} UTC` : null
}

/** Tells entered players which matches count for the seeding. The server counts paid matches, at most 40 a day. */
export const seedingRuleText = (event: CalendarEvent): string =>
  `Wins in 304 count for your seeding if their reward arrives by ${utcMomentLabel(event.phases[0].endsAtIso)}, for up to 40 matches a day. Wins in 29 don't.`
