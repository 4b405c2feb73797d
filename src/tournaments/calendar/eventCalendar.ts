import { CUP_ENTRY_COINS } from '../../economy/catalogues/prices'
import { type DatedEvent, type TimeWindow, wholeDays } from './datedEvent'

export type PhaseKey = 'open' | 'cup' | 'final'

export type CalendarEventPhase = TimeWindow & {
  readonly key: PhaseKey
  readonly name: string
  readonly formatLabel: string
  /** Entry fee per player. */
  readonly entryCoins: number
  /** Maximum number of pairs; null if unlimited. */
  readonly capacityPairs: number | null
}

export type CosmeticReward = {
  readonly slug: string
  readonly name: string
  readonly rarity: string
  readonly assetFile: string
}

export type CalendarEvent = DatedEvent & {
  /** The event's name in URLs, image files and the database. */
  readonly slug: string
  readonly subtitle: string
  readonly description: string
  readonly tagline: string
  readonly badge: string
  readonly tournamentTemplateId: string
  readonly heroImageWebp: string
  readonly heroImagePng: string
  readonly thumbWebp: string
  readonly thumbPng: string
  readonly palette: { readonly primary: string; readonly secondary: string; readonly glow: string }
  readonly phases: readonly [CalendarEventPhase, CalendarEventPhase, CalendarEventPhase]
  readonly entryCoinsPerPlayer: number
  readonly prizePoolMode: 'guaranteed_launch' | 'formula_95pct'
  readonly prizePoolGuaranteedCoins?: number
  /** Estimated prize pool in coins, which is shown until the cup is seeded. */
  readonly prizePoolEstimateCoins: number
  readonly cosmeticRewards?: readonly CosmeticReward[]
}

export const GRAND_OPENING_WEEK = wholeDays('2026-06-13', '2026-06-19')

/** Returns the period between two UTC times such as "2026-06-13 00:00" and "2026-06-17 23:59". */
const utcPeriod = (start: string, end: string): TimeWindow => {
  const iso = (time: string) => `${time.replace(' ', 'T')}:00.000Z`
  return { startsAtIso: iso(start), endsAtIso: iso(end) }
}

/** Every event has the same phases: an open round for all players, a cup for the best pairs, and a final. */
const phases = (open: TimeWindow, cup: TimeWindow, final: TimeWindow): CalendarEvent['phases'] => [
  {
    key: 'open',
    name: 'Open Round',
    formatLabel: 'Leaderboard · 2v2 pairs',
    ...open,
    entryCoins: CUP_ENTRY_COINS,
    capacityPairs: null,
  },
  {
    key: 'cup',
    name: 'Cup Bracket',
    formatLabel: 'Single-elim · 64 pair slots',
    ...cup,
    entryCoins: 0,
    capacityPairs: 64,
  },
  {
    key: 'final',
    name: 'Final Table',
    formatLabel: 'Best-of-3 · top 4 pairs',
    ...final,
    entryCoins: 0,
    capacityPairs: 4,
  },
]

/** Returns the fields that are derived from the event's slug. */
const slugFields = (slug: string) => ({
  id: `evt-${slug}-2026`,
  slug,
  heroImageWebp: `/tournament-art/${slug}-hero.webp`,
  heroImagePng: `/tournament-art/${slug}-hero.png`,
  thumbWebp: `/tournament-art/${slug}-thumb.webp`,
  thumbPng: `/tournament-art/${slug}-thumb.png`,
  entryCoinsPerPlayer: CUP_ENTRY_COINS,
})

export const EVENT_CALENDAR: readonly CalendarEvent[] = Object.freeze([
  {
    ...slugFields('grand-opening'),
    title: 'Grand Opening Cup',
    subtitle: 'Launch Week Championship',
    description: 'The flagship bracket of launch week, with the largest in-game prize pool of the season.',
    tagline: 'The launch-week championship.',
    badge: 'Flagship',
    ...GRAND_OPENING_WEEK,
    tournamentTemplateId: 'weekly_royale_v1',
    palette: { primary: '#f1d27a', secondary: '#c9962f', glow: 'rgba(255, 215, 140, 0.5)' },
    phases: phases(
      utcPeriod('2026-06-13 00:00', '2026-06-17 23:59'),
      utcPeriod('2026-06-18 14:00', '2026-06-18 22:00'),
      utcPeriod('2026-06-19 18:00', '2026-06-19 22:00'),
    ),
    prizePoolMode: 'guaranteed_launch',
    prizePoolGuaranteedCoins: 500000,
    prizePoolEstimateCoins: 500000,
  },
  {
    ...slugFields('fathers-day'),
    title: "Father's Day Royale",
    subtitle: 'Family Doubles',
    description: 'A Sunday of doubles in honour of fathers: Open Round, Cup and Final on a single day.',
    tagline: 'For the captain who taught you 304.',
    badge: 'One Day',
    ...wholeDays('2026-06-21', '2026-06-21'),
    tournamentTemplateId: 'daily_cup_v1',
    palette: { primary: '#f1c279', secondary: '#a85a2a', glow: 'rgba(255, 200, 140, 0.55)' },
    phases: phases(
      utcPeriod('2026-06-21 06:00', '2026-06-21 13:59'),
      utcPeriod('2026-06-21 15:00', '2026-06-21 17:59'),
      utcPeriod('2026-06-21 19:00', '2026-06-21 22:00'),
    ),
    prizePoolMode: 'formula_95pct',
    prizePoolEstimateCoins: 304000,
  },
  {
    ...slugFields('poson-heritage'),
    title: 'Poson Heritage Cup',
    subtitle: 'Lantern-Dawn Bracket',
    description: 'A one-day cup for the Sri Lankan festival of light, in the colours of a lotus dawn.',
    tagline: 'A festival of light.',
    badge: 'Heritage',
    ...wholeDays('2026-06-29', '2026-06-29'),
    tournamentTemplateId: 'weekly_royale_v1',
    palette: { primary: '#cbd5ec', secondary: '#5b6f9c', glow: 'rgba(255, 220, 170, 0.55)' },
    phases: phases(
      utcPeriod('2026-06-29 06:00', '2026-06-29 13:59'),
      utcPeriod('2026-06-29 15:00', '2026-06-29 17:59'),
      utcPeriod('2026-06-29 19:00', '2026-06-29 22:00'),
    ),
    prizePoolMode: 'formula_95pct',
    prizePoolEstimateCoins: 304000,
  },
] satisfies CalendarEvent[])

export const findCalendarEvent = (slug: string): CalendarEvent | undefined =>
  EVENT_CALENDAR.find((event) => event.slug === slug)
