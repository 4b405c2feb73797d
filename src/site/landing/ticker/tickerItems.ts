import {
  activeFestivalEvents,
  FESTIVAL_EVENTS,
  upcomingFestivalEvents,
} from '../../../tournaments/festivals/festivalEvents'

export type TickerItem = { key: string; highlight: string; text: string }

const MINUTE_MS = 60_000
const DAY_MS = 86_400_000
const FEW = 4

const CUPS: readonly TickerItem[] = [
  { key: 'daily-cup', highlight: 'Daily Cup', text: 'Free entry · every 24 hours' },
  { key: 'weekly-royale', highlight: 'Weekly Royale', text: 'Sundays · 64-player Swiss' },
]

/** What is on, what begins soon, the standing cups; on a quiet day what has just ended, too. */
export function buildTickerItems(nowIso: string): TickerItem[] {
  const live = activeFestivalEvents(FESTIVAL_EVENTS, nowIso).map(({ id, title }) => ({
    key: `live-${id}`,
    highlight: title,
    text: 'Live now',
  }))
  const upcoming = upcomingFestivalEvents(FESTIVAL_EVENTS, nowIso, 14 * DAY_MS)
    .slice(0, 4)
    .map(({ id, title, startsAtIso }) => ({
      key: `up-${id}`,
      highlight: title,
      text: `Starting ${relativeStartText(startsAtIso, nowIso)}`,
    }))
  const items = [...live, ...upcoming, ...CUPS]
  if (items.length >= FEW) return items

  const now = Date.parse(nowIso)
  const finished = FESTIVAL_EVENTS.filter(({ endsAtIso }) => {
    const end = Date.parse(endsAtIso)
    return end < now && end > now - 30 * DAY_MS
  })
  const recent = finished
    .slice(0, 2)
    .map(({ id, title }) => ({ key: `recent-${id}`, highlight: title, text: 'Just finished' }))
  return [...items, ...recent]
}

export function relativeStartText(startIso: string, nowIso: string): string {
  const wait = Date.parse(startIso) - Date.parse(nowIso)
  if (!Number.isFinite(wait) || wait <= 0) return 'starting'
  const minutes = Math.floor(wait / MINUTE_MS)
  if (minutes < 60) return `in ${minutes} min`
  const hours = Math.floor(minutes / 60)
  if (hours < 24) return minutes % 60 > 0 ? `in ${hours} h ${minutes % 60} min` : `in ${hours} h`
  const days = Math.floor(hours / 24)
  return days === 1 ? 'tomorrow' : `in ${days} days`
}
