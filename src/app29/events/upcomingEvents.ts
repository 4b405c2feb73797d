/**
 * Describes the announced events and the label for each kind. The accent links the two: it is one
 * of three values, and EVENT_PILLS has a label under each of them.
 */
export type KestaniUpcomingEvent = {
  readonly id: string
  readonly title: string
  readonly titleBn: string
  readonly accent: 'weekly' | 'season' | 'gold'
  readonly cadence: string
  readonly body: string
}

/**
 * The accent is set apart from the id: 'season-durga-puja' has the accent 'gold', which maps to
 * 'Festival', although its cadence says Seasonal.
 */
export const KESTANI_UPCOMING_EVENTS: readonly KestaniUpcomingEvent[] = [
  {
    id: 'weekly-mehfil',
    title: 'Revoze Cup',
    titleBn: 'মহফিল কাপ',
    accent: 'weekly',
    cadence: 'Weekly · 7-day cycle',
    body: 'A 32-team partnership ladder that resets every Sunday. Cosmetic-only rewards — bronze, silver, gold mehfil portraits.',
  },
  {
    id: 'season-pohela-boishakh',
    title: 'Pohela Boishakh Royale',
    titleBn: 'পহেলা বৈশাখ রয়্যাল',
    accent: 'season',
    cadence: 'Seasonal · Bengali New Year',
    body: 'A two-week 64-team Swiss tournament marking the Bengali New Year — Sundarbans-tiger profile frame for the top 32.',
  },
  {
    id: 'season-durga-puja',
    title: 'Durga Puja Open',
    titleBn: 'দুর্গা পূজা ওপেন',
    accent: 'gold',
    cadence: 'Seasonal · Autumn festival',
    body: 'Festival-weekend partnership bracket. Pandal-inspired card-back unlock + Cinzel-Bangla title plate for finalists.',
  },
]

/**
 * A new accent in the type needs a label here as well, since nothing in this declaration ties its
 * keys to the type.
 */
export const EVENT_PILLS = { weekly: 'Weekly', season: 'Seasonal', gold: 'Festival' } as const
