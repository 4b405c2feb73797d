/*
 * Builds the texts of the ticker for one moment, which the caller passes in as an ISO string. Cups
 * come from the event calendar and its phase status, other events from the festival lists, and two
 * fixed items are always added. Finished events are looked up only when the list is still short.
 * The functions keep no state, so the same moment and event data give the same items.
 */
import { DAILY_LOGIN_WEEK_COINS } from '../../../economy/catalogues/prices'
import { formatCount } from '../../../shell/texts/numberTexts'
import { DAY_MS } from '../../../tournaments/calendar/datedEvent'
import { EVENT_CALENDAR } from '../../../tournaments/calendar/eventCalendar'
import { phaseStatusAt } from '../../../tournaments/calendar/phaseStatus'
import { utcDayLabel } from '../../../tournaments/calendar/phaseWindowLabel'
import {
  activeFestivalEvents,
  FESTIVAL_EVENTS,
  recentFestivalEvents,
  upcomingFestivalEvents,
} from '../../../tournaments/festivals/festivalEvents'

/**
 * The prefix of `key` names the source, such as `cup-` or `live-`, so equal ids from different
 * sources do not clash.
 */
export type TickerItem = { key: string; highlight: string; text: string }

const MINUTE_MS = 60_000
/**
 * Below this number, finished events are added. It does not guarantee a length: two permanent
 * items and one finished event make 3.
 */
const MIN_ITEMS = 4

/** Items that are shown every day. */
const PERMANENT_ITEMS: readonly TickerItem[] = [
  { key: 'daily-bonus', highlight: 'Daily Bonus', text: `${formatCount(DAILY_LOGIN_WEEK_COINS)} coins in seven days` },
  { key: 'private-tables', highlight: 'Private Tables', text: 'Friends join by a code' },
]

/** Returns the cups whose registration is open, or opens within 14 days. */
function cupsAt(nowIso: string): TickerItem[] {
  // With `flatMap`, a cup that has nothing to announce returns an empty array and leaves no gap.
  return EVENT_CALENDAR.flatMap((event): TickerItem[] => {
    const status = phaseStatusAt(event, nowIso)
    const item = { key: `cup-${event.slug}`, highlight: event.title }
    const price = `${formatCount(event.entryCoinsPerPlayer)} coins a player`
    if (status.kind === 'live' && status.phase.key === 'open')
      return [{ ...item, text: `Open until ${utcDayLabel(status.phase.endsAtIso)} · ${price}` }]
    // A cup that is live in a phase other than `open` is dropped here too. A start exactly 14 days
    // away is kept.
    if (status.kind !== 'upcoming' || status.daysUntil > 14) return []
    // `daysUntil` is also the number of days on the tournaments page. On the last day, the text contains the remaining
    // hours.
    const start =
      status.daysUntil > 1 ? `in ${status.daysUntil} days` : relativeStartText(status.phase.startsAtIso, nowIso)
    return [{ ...item, text: `Opens ${start} · ${price}` }]
  })
}

/**
 * Returns cups, current and upcoming events, and permanent items. If these are few, adds events that have just ended.
 */
export function buildTickerItems(nowIso: string): TickerItem[] {
  const activeEvents = activeFestivalEvents(FESTIVAL_EVENTS, nowIso).map(({ id, title }) => ({
    key: `live-${id}`,
    highlight: title,
    text: 'Live now',
  }))
  // At most four upcoming events are taken, in the order in which the helper returns them.
  const upcoming = upcomingFestivalEvents(FESTIVAL_EVENTS, nowIso)
    .slice(0, 4)
    .map(({ id, title, startsAtIso }) => ({
      key: `up-${id}`,
      highlight: title,
      text: `Starting ${relativeStartText(startsAtIso, nowIso)}`,
    }))
  // This is the order on screen. Finished events, if needed, go after the permanent items.
  const items = [...cupsAt(nowIso), ...activeEvents, ...upcoming, ...PERMANENT_ITEMS]
  if (items.length >= MIN_ITEMS) return items
  const recent = recentFestivalEvents(FESTIVAL_EVENTS, nowIso, 30 * DAY_MS)
    .slice(0, 2)
    .map(({ id, title }) => ({ key: `recent-${id}`, highlight: title, text: 'Just finished' }))
  return [...items, ...recent]
}

/**
 * Describes the time left in the largest fitting unit, always rounded down: 90 seconds is `in 1
 * min`, 135 minutes is `in 2 h 15 min`.
 */
export function relativeStartText(startIso: string, nowIso: string): string {
  const msUntilStart = Date.parse(startIso) - Date.parse(nowIso)
  // An unreadable date gives NaN, which is not `<= 0`, so it needs its own check. Otherwise the
  // text would contain `NaN`.
  if (!Number.isFinite(msUntilStart) || msUntilStart <= 0) return 'starting'
  const minutes = Math.floor(msUntilStart / MINUTE_MS)
  if (minutes < 60) return `in ${minutes} min`
  const hours = Math.floor(minutes / 60)
  if (hours < 24) return minutes % 60 > 0 ? `in ${hours} h ${minutes % 60} min` : `in ${hours} h`
  // Days are full spans of 24 hours, not calendar days: 30 hours ahead is `tomorrow`, even if two
  // midnights lie between.
  const days = Math.floor(hours / 24)
  return days === 1 ? 'tomorrow' : `in ${days} days`
}
