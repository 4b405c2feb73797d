import type { CalendarEvent } from '../calendar/eventCalendar'
import type { PhaseStatus } from '../calendar/phaseStatus'
import type { SeededCup } from '../liveBracket/useSeededCups'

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

/**
 * Returns an event's prize pool: the projected one before the seeding, and the actual one after that. Null if there are
 * no prizes.
 */
export function prizeHeadline(event: CalendarEvent, status: PhaseStatus, cup?: SeededCup | null): PrizeHeadline | null {
  if (cup?.isCancelled) return null
  const isGuaranteed = event.prizePoolMode === 'guaranteed_launch'
  if (cup && cup.prizePool !== null)
    return { kind: cup.isPaid ? 'paid' : isGuaranteed ? 'guaranteed' : 'drawn', coins: cup.prizePool }
  // Without a loaded cup, the prize pool of a seeded or finished event is unknown.
  if (status.kind === 'closed' || status.kind === 'cancelled' || status.kind === 'awaited') return null
  return { kind: isGuaranteed ? 'guaranteed' : 'projected', coins: event.prizePoolEstimateCoins }
}
