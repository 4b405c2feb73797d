import type { CalendarEvent, CalendarEventPhase } from '../calendar/eventCalendar'
import type { PhaseStatus } from '../calendar/phaseStatus'
import { type PhaseStatusLabel, phaseStatusLabel } from '../calendar/phaseStatusLabel'
import { utcDayLabel } from '../calendar/phaseWindowLabel'
import type { DrawnCup } from '../liveBracket/useDrawnCups'
import { compactNumberText, compactSignedText, wholeNumberText } from '../prizes/coinTexts'
import { collectedEntryCoins, type PrizePoolSummary, splitPrizePool, standardPrizePool } from '../prizes/prizePool'

export const eventStatusLabel = (status: PhaseStatus): PhaseStatusLabel => phaseStatusLabel(status, 'Event closed')

/** The phase that is on or comes next. */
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

/** 304K, 1.3M */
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

/** Until the cup is drawn: the day on which it will be. */
export function seedingText(event: CalendarEvent, status: PhaseStatus): string | null {
  const isBeforeSeeding = status.kind === 'upcoming' || (status.kind === 'live' && status.phase.key === 'open')
  return isBeforeSeeding ? `Seeding opens ${utcDayLabel(event.phases[0].endsAtIso)} UTC` : null
}

/** What is really paid, once it is known who plays. */
export function drawnPrizesText(summary: PrizePoolSummary, { players, isCancelled }: DrawnCup): string {
  if (isCancelled) return 'This event was cancelled: no prizes, and every entry fee was given back.'
  if (summary.mode === 'guaranteed_launch') return `${players} players in the cup. The guaranteed pool is paid in full.`
  // Who entered beyond the last place pays into the pool, too.
  if (players >= summary.capacityPlayers) return 'Every place is taken: the pool is at least the projected one.'
  const pool = standardPrizePool(collectedEntryCoins(players, summary.entryCoinsPerPlayer))
  const prizes = splitPrizePool(pool).map(wholeNumberText).join(' / ')
  return `${players} players in the cup, so the real pool is ${wholeNumberText(pool)}: ${prizes}.`
}

/** For players who are in: what counts until the cup is drawn. */
export const seedingRuleText = (event: CalendarEvent): string =>
  `Each match of 304 that you win until ${utcDayLabel(event.phases[0].endsAtIso)} counts for your seeding. Matches of 29 don't count.`

export type EnterOffer = {
  readonly label: string
  readonly ariaLabel: string
  /** Pressing it can lead to a seat. */
  readonly isOpen: boolean
  /** The price beside the label, "2.5k/player". */
  readonly price: string | null
  /** Said to whoever presses it where there is nothing to enter. */
  readonly explanation?: string
}

const FEES_BACK = 'This event was cancelled. Every entry fee went back to the player who paid it.'
const EVENT_OVER = 'This event is over. Its last matches stand under Bracket.'
const NO_PARTNER = 'No partner was left for you when the cup was drawn, so your entry fee came back.'

const over = (label: string, explanation: string): EnterOffer => ({
  ...{ label, ariaLabel: label, explanation, isOpen: false, price: null },
})

/** What the button below an event offers at a given time. */
export function enterOffer(status: PhaseStatus, entryCoinsPerPlayer: number, isRefunded = false): EnterOffer {
  const phase = currentPhaseOf(status)
  if (status.kind === 'cancelled') return over(isRefunded ? 'Entry refunded' : 'Event cancelled', FEES_BACK)
  if (isRefunded) return over('Entry refunded', NO_PARTNER)
  if (!phase) return over('Event closed', EVENT_OVER)
  const isLive = status.kind === 'live'
  if (phase.key === 'open') {
    const label = isLive ? 'Enter Open Round' : 'Pre-register'
    const isPaid = phase.entryCoins > 0
    const terms = ` for ${wholeNumberText(entryCoinsPerPlayer)} Velmora Coins per player, paid once at registration`
    return {
      label,
      ariaLabel: isPaid ? label + terms : label,
      isOpen: isLive,
      price: isPaid ? `${compactSignedText(entryCoinsPerPlayer)}/player` : null,
    }
  }
  const label = `${phase.name} · ${isLive ? 'auto-advance' : 'soon'}`
  const terms = ' — qualified pairs advance automatically with no additional entry fee'
  return { label, ariaLabel: label + terms, isOpen: false, price: null }
}
