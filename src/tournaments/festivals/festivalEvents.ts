/*
 * Holds the fixed list of festivals and picks out those that are active, upcoming or recently
 * ended. The three filters take the events and the time from the caller, derive each event's state
 * through `eventStateAt` and return new arrays. The check for the end of all festivals instead
 * reads the list in this module and the device's clock. No state is stored, so a festival moves
 * from one result to the next when a caller asks again with a later time.
 */
import { DAY_MS, type DatedEvent, type EventState, eventStateAt, wholeDays } from '../calendar/datedEvent'

export type FestivalReward = { coins: number; xp: number; cosmeticIds?: readonly string[] }

/**
 * The id, the title and the two ISO times come from `DatedEvent`. The times are strings, so the
 * filters parse them before they compare or sort.
 */
export type FestivalEvent = DatedEvent & {
  /**
   * A new category also needs an entry in the icon paths of `eventGlyphs.tsx`, whose table must
   * cover this union.
   */
  category: 'festival' | 'weekend' | 'anniversary' | 'challenge'
  description: string
  bannerCtaText: string
  bannerCtaRoute: string
  /** The planned reward for taking part. Festivals do not pay any rewards yet, so no text mentions them. */
  participationReward: FestivalReward
  /** The number of matches that a player will need for `milestoneReward`. */
  milestoneTarget: number
  milestoneReward: FestivalReward & { titleFlair?: string }
  themeTag?: string
}

/** The button of a festival opens the lobby, because festivals are played at the normal tables. */
const bannerCtaRoute = '/lobby'

/**
 * The entries are not in date order: New Year in April stands before Eid in March. Code that needs
 * an order has to sort. `wholeDays` takes the first and the last day, both included, so 13 to 17
 * January gives five days. `Object.freeze` protects the array itself, but not the objects in it.
 */
export const FESTIVAL_EVENTS: readonly FestivalEvent[] = Object.freeze<FestivalEvent[]>([
  {
    id: 'pongal_cup_2026',
    category: 'festival',
    title: 'Pongal Cup',
    description: 'A harvest cup over the days of Pongal: five evenings of partners, bids and sugar cane.',
    ...wholeDays('2026-01-13', '2026-01-17'),
    bannerCtaText: 'Play the Pongal Cup',
    bannerCtaRoute,
    participationReward: { coins: 1000, xp: 200, cosmeticIds: ['skin_pongal'] },
    milestoneTarget: 5,
    milestoneReward: { coins: 3000, xp: 500, titleFlair: 'Pongal Cup Champion' },
    themeTag: 'pongal',
  },
  {
    id: 'sinhala_tamil_new_year_2026',
    category: 'festival',
    title: 'Sinhala & Tamil New Year',
    description: 'Welcome the New Year at the table, with the family around it.',
    ...wholeDays('2026-04-13', '2026-04-17'),
    bannerCtaText: 'Join the New Year matches',
    bannerCtaRoute,
    participationReward: { coins: 1500, xp: 250, cosmeticIds: ['back_new_year'] },
    milestoneTarget: 5,
    milestoneReward: { coins: 4000, xp: 600, titleFlair: 'New Year Master' },
    themeTag: 'sl_new_year',
  },
  {
    id: 'eid_celebration_2026',
    category: 'festival',
    title: 'Eid Celebration Cup',
    description: 'Festive matches for Eid, with family and friends.',
    ...wholeDays('2026-03-21', '2026-03-25'),
    bannerCtaText: 'Celebrate Eid with a hand',
    bannerCtaRoute,
    participationReward: { coins: 1500, xp: 250, cosmeticIds: ['skin_eid'] },
    milestoneTarget: 6,
    milestoneReward: { coins: 4000, xp: 600, titleFlair: 'Eid Honoree' },
    themeTag: 'eid',
  },
  {
    id: 'weekend_brawl_q1',
    category: 'weekend',
    title: 'Weekend Royale',
    description: 'Two days of quick, fierce matches.',
    ...wholeDays('2026-02-21', '2026-02-22'),
    bannerCtaText: 'Join the Weekend Royale',
    bannerCtaRoute,
    participationReward: { coins: 800, xp: 200 },
    milestoneTarget: 3,
    milestoneReward: { coins: 2000, xp: 400, titleFlair: 'Weekend Master' },
  },
  {
    id: 'diwali_cup_2026',
    category: 'festival',
    title: 'Diwali Cup',
    description: 'The days of lights: bring a partner and light up the table.',
    ...wholeDays('2026-11-08', '2026-11-13'),
    bannerCtaText: 'Light up the Diwali Cup',
    bannerCtaRoute,
    participationReward: { coins: 2000, xp: 300, cosmeticIds: ['skin_diwali', 'back_diwali'] },
    milestoneTarget: 8,
    milestoneReward: { coins: 6000, xp: 1000, titleFlair: 'Diwali Champion', cosmeticIds: ['frame_diwali'] },
    themeTag: 'diwali',
  },
  {
    id: 'anniversary_2026',
    category: 'anniversary',
    title: 'First Anniversary',
    description: 'A week to celebrate our first year with everybody who plays.',
    ...wholeDays('2026-09-01', '2026-09-07'),
    bannerCtaText: 'Join the anniversary',
    bannerCtaRoute,
    participationReward: { coins: 1200, xp: 300, cosmeticIds: ['frame_anniversary'] },
    milestoneTarget: 10,
    milestoneReward: { coins: 5000, xp: 800, titleFlair: 'Founding Player' },
  },
  {
    id: 'vesak_calm_2026',
    category: 'festival',
    title: 'Vesak',
    description: 'Calm matches by lantern light.',
    ...wholeDays('2026-05-22', '2026-05-25'),
    bannerCtaText: 'Take part in Vesak',
    bannerCtaRoute,
    participationReward: { coins: 800, xp: 150, cosmeticIds: ['skin_vesak'] },
    milestoneTarget: 3,
    milestoneReward: { coins: 1500, xp: 300, titleFlair: 'Vesak Reflection' },
    themeTag: 'vesak',
  },
  {
    id: 'summer_streak_2026',
    category: 'challenge',
    title: 'Summer Streak Challenge',
    description: 'Win three matches in a row. Pure skill, no chance involved.',
    ...wholeDays('2026-06-15', '2026-06-21'),
    bannerCtaText: 'Start your streak',
    bannerCtaRoute,
    participationReward: { coins: 600, xp: 150 },
    milestoneTarget: 3,
    milestoneReward: { coins: 2500, xp: 500, titleFlair: 'Summer Streaker', cosmeticIds: ['back_summer'] },
  },
])

/**
 * `nowIso` should end in Z or carry an offset. `Date.parse` reads a date and time without one as
 * local time, which would shift the result by the device's time zone.
 */
const festivalEventStatus = (event: FestivalEvent, nowIso: string): EventState =>
  eventStateAt(event, Date.parse(nowIso))

const isFestivalEventActive = (event: FestivalEvent, nowIso: string) => festivalEventStatus(event, nowIso) === 'active'

/**
 * Keeps the order of `events`, unlike the two functions below, which sort by time.
 */
export const activeFestivalEvents = (events: readonly FestivalEvent[], nowIso: string) =>
  events.filter((event) => isFestivalEventActive(event, nowIso))

/** Returns true after the last festival of the calendar. */
export const areFestivalsOver = (): boolean =>
  FESTIVAL_EVENTS.every((event) => eventStateAt(event, Date.now()) === 'ended')

/**
 * Milliseconds can be compared with the window and subtracted in the sorts, which the ISO strings
 * cannot.
 */
const startTimeOf = ({ startsAtIso }: FestivalEvent) => Date.parse(startsAtIso)
const endTimeOf = ({ endsAtIso }: FestivalEvent) => Date.parse(endsAtIso)

/** Returns the events that start within `windowMs`, the next one first. */
export function upcomingFestivalEvents(events: readonly FestivalEvent[], nowIso: string, windowMs = 14 * DAY_MS) {
  // The limit itself still counts. With the default of 14 days, 1 June at midnight UTC gives 15
  // June at midnight, so the Summer Streak, which starts at that moment, is included.
  const latest = Date.parse(nowIso) + windowMs
  // `filter` makes a new array, so `sort`, which works in place, does not touch the caller's list.
  // Sorting the frozen calendar directly would throw.
  return events
    .filter((event) => festivalEventStatus(event, nowIso) === 'upcoming' && startTimeOf(event) <= latest)
    .sort((a, b) => startTimeOf(a) - startTimeOf(b))
}

/** Returns the events that ended within the last `windowMs`, the latest first. */
export function recentFestivalEvents(events: readonly FestivalEvent[], nowIso: string, windowMs = 7 * DAY_MS) {
  // With the default of 7 days, 1 June at midnight UTC gives 25 May at midnight. Vesak runs
  // through 25 May and is still listed; on 3 June the limit is 27 May and Vesak drops out.
  const earliest = Date.parse(nowIso) - windowMs
  // The check for `ended` is needed because the end of an active or upcoming event also lies after
  // `earliest`. Without it those events would be returned too.
  return events
    .filter((event) => festivalEventStatus(event, nowIso) === 'ended' && endTimeOf(event) >= earliest)
    .sort((a, b) => endTimeOf(b) - endTimeOf(a))
}
