/*
 * Turns the event calendar into cards with dates, entry and prize pool. `TournamentsScene` takes
 * the time once and passes it through `eventCard` to `canStillEnter`, so the cards of one render
 * are judged at the same moment. The texts around them depend on `areCupsOver` instead, which
 * looks at the season as a whole.
 */
import { areCupsOver } from '../../../economy/catalogues/cupSeason'
import { formatCount } from '../../../shell/texts/numberTexts'
import { type CalendarEvent, EVENT_CALENDAR } from '../../../tournaments/calendar/eventCalendar'
import { phaseStatusAt } from '../../../tournaments/calendar/phaseStatus'
import { dayRangeLabel } from '../../../tournaments/calendar/phaseWindowLabel'
import { CardGrid, type SceneCard } from './CardGrid'
import { Scene } from './Scene'

/**
 * Tones by the `slug` of the event. Any other event gets `gold`.
 */
const CARD_TONES: Readonly<Record<string, string>> = { 'grand-opening': 'sky', 'poson-heritage': 'violet' }

function canStillEnter(event: CalendarEvent, nowIso: string): boolean {
  const status = phaseStatusAt(event, nowIso)
  // Entry is possible before the event and during its `open` phase. An event that is live in a
  // later phase counts as closed, although it still runs.
  return status.kind === 'upcoming' || (status.kind === 'live' && status.phase.key === 'open')
}

function eventCard(event: CalendarEvent, nowIso: string): SceneCard {
  const pool = event.prizePoolMode === 'guaranteed_launch' ? 'Guaranteed pool' : 'Projected pool'
  // An event open for entry has three facts: dates, entry and pool. Otherwise there are two, and
  // price and pool give way to “Entries: closed”. The labels become React keys below, so they must
  // differ within a card.
  const facts = [
    ['Dates', dayRangeLabel(event)],
    ...(canStillEnter(event, nowIso)
      ? [
          ['Entry', `${formatCount(event.entryCoinsPerPlayer)} coins per player, once`],
          [pool, `${formatCount(event.prizePoolEstimateCoins)} coins`],
        ]
      : [['Entries', 'closed']]),
  ]
  return {
    tone: CARD_TONES[event.slug] ?? 'gold',
    meta: event.badge,
    title: event.title,
    text: event.description,
    foot: facts.map(([label, fact]) => (
      <span key={label}>
        <b>{label}:</b> {fact}
      </span>
    )),
  }
}

export function TournamentsScene() {
  // Read at render and not updated by a timer, so an open page keeps its state until it renders
  // again.
  const nowIso = new Date().toISOString()
  return (
    <Scene
      id="tournaments"
      eyebrow="Bracket play · 2v2 doubles"
      title="Featured Events"
      lead={
        <>
          {areCupsOver()
            ? 'The cups of this season are over. Entry was paid in “Velmora Coins”, and the prizes were more of them. '
            : 'Cups for pairs, on set dates. Entry is paid in “Velmora Coins”, which you win at the table, and the prizes are more of them. '}
          <b>No real-money buy-in, no deposit, no withdrawal, no cash value.</b>
        </>
      }
    >
      <CardGrid cards={EVENT_CALENDAR.map((event) => eventCard(event, nowIso))} columns={3} variant="events" />
      <p className="v-note">
        {areCupsOver()
          ? 'The season has ended. Any new cups will be announced here.'
          : 'An Open Round for everybody, a bracket of up to 64 pairs, and a Final Table for the last four. Partners are drawn.'}
      </p>
    </Scene>
  )
}
