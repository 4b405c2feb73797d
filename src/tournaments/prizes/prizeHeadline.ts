import type { CalendarEvent } from '../calendar/eventCalendar'
import type { PhaseStatus } from '../calendar/phaseStatus'
import type { DrawnCup } from '../liveBracket/useDrawnCups'

export type PrizeHeadline = {
  readonly kind: 'guaranteed' | 'projected' | 'drawn' | 'paid'
  readonly coins: number
}

export const PRIZE_LABELS: Readonly<Record<PrizeHeadline['kind'], string>> = {
  guaranteed: 'Guaranteed prize pool',
  projected: 'Projected prize pool',
  drawn: 'Prize pool',
  paid: 'Prizes paid',
}

/** What an event pays: as it was projected until the cup is drawn, then as it is. Null where nothing is paid. */
export function prizeHeadline(event: CalendarEvent, status: PhaseStatus, cup?: DrawnCup | null): PrizeHeadline | null {
  if (cup?.isCancelled) return null
  const isGuaranteed = event.prizePoolMode === 'guaranteed_launch'
  if (cup && cup.prizePool !== null)
    return { kind: cup.isPaid ? 'paid' : isGuaranteed ? 'guaranteed' : 'drawn', coins: cup.prizePool }
  // Over or drawn, and nobody has told of a prize.
  if (status.kind === 'closed' || status.kind === 'cancelled' || status.kind === 'awaited') return null
  return { kind: isGuaranteed ? 'guaranteed' : 'projected', coins: event.prizePoolEstimateCoins }
}
