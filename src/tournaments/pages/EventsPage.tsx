/*
 * Lays out the festivals as three pages to swipe through: active, upcoming and recently ended. The
 * page component reads the time once, asks the festival helpers for each list, and passes every
 * list to the same list component together with its heading, status and a replacement for the
 * empty case. That replacement is a card with a picture, a text and a link to a normal match.
 * Nothing here keeps state or runs a timer, so the lists move on only when the page renders again.
 */
import type { ComponentProps, ReactNode } from 'react'
import { LandscapePage } from '../../shell/chrome/LandscapePage'
import { LandscapePages } from '../../shell/chrome/LandscapePages'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { Banner } from '../../shell/controls/Banner'
import { ButtonLink } from '../../shell/controls/Button'
import { Card } from '../../shell/controls/Card'
import { EmptyState } from '../../shell/controls/states'
import { currentProduct } from '../../shell/product/product'
import { DAY_MS, type EventState } from '../calendar/datedEvent'
import { EventCard } from '../festivals/EventCard'
import { ArchiveGlyph, CalendarGlyph, ClockGlyph } from '../festivals/eventGlyphs'
import {
  activeFestivalEvents,
  areFestivalsOver,
  FESTIVAL_EVENTS,
  type FestivalEvent,
  recentFestivalEvents,
  upcomingFestivalEvents,
} from '../festivals/festivalEvents'
import './EventsPage.css'

/** The season's festivals: current, upcoming and recent. */
export function EventsPage() {
  // One timestamp serves all three lists, so they are selected for the same moment. Reading the
  // clock separately for each could put an event that is just starting or ending into two lists or
  // none.
  const now = new Date().toISOString()
  // Computed before the markup because two pages need it: the upcoming list itself, and the text
  // for an empty active list, which promises a next festival only if there is one. The 90 days are
  // repeated in the text for the empty upcoming list, as the 30 days of the recent list are in its
  // own, so each pair must change together.
  const upcoming = upcomingFestivalEvents(FESTIVAL_EVENTS, now, 90 * DAY_MS)
  return (
    <PremiumPageShell
      title="Events"
      subtitle="Festivals · Brawls · Challenges"
      backTo={currentProduct().routes.lobby}
      noScroll
      testId="events-page"
    >
      <LandscapePages totalLabel="Events" testId="events-pager">
        <LandscapePage testId="events-page-active">
          <EventList
            hero={
              <div className="events-hero" data-testid="events-hero">
                <CalendarGlyph />
                <p>
                  Festival cups, weekend brawls, and special challenges. Played for honour — no real money, no stakes.
                </p>
              </div>
            }
            heading="Active Now"
            status="active"
            events={activeFestivalEvents(FESTIVAL_EVENTS, now)}
            empty={
              <NoEvents
                art="poson-heritage"
                picture={<ClockGlyph />}
                title="No active events"
                testId="events-empty-active"
              >
                {upcoming.length > 0
                  ? "Swipe to see what's coming up — the next festival is on its way."
                  : 'The tables are open all the same.'}
              </NoEvents>
            }
          />
        </LandscapePage>
        <LandscapePage testId="events-page-upcoming">
          <EventList
            heading="Upcoming"
            status="upcoming"
            events={upcoming}
            empty={
              <NoEvents
                art="grand-opening"
                picture={<CalendarGlyph />}
                title="No events scheduled"
                testId="events-empty-upcoming"
              >
                Nothing in the next 90 days.{!areFestivalsOver() && ' New seasonal events drop year-round.'}
              </NoEvents>
            }
          />
        </LandscapePage>
        <LandscapePage testId="events-page-ended">
          <EventList
            heading="Recently Ended"
            status="ended"
            events={recentFestivalEvents(FESTIVAL_EVENTS, now, 30 * DAY_MS)}
            empty={
              <NoEvents
                art="fathers-day"
                picture={<ArchiveGlyph />}
                title="No recent finales"
                testId="events-empty-ended"
              >
                Nothing ended in the last 30 days — check Active or Upcoming.
              </NoEvents>
            }
          />
        </LandscapePage>
      </LandscapePages>
    </PremiumPageShell>
  )
}

/**
 * `art` is the middle of an image file name: "grand-opening" loads "grand-opening-hero.webp", so a
 * new value needs a matching file. The other props go on to `EmptyState`, but `action` is set
 * after them, so an action passed by a caller is replaced by the match link.
 */
type NoEventsProps = ComponentProps<typeof EmptyState> & { art: string }

/** Shown for an empty list of festivals, with a link to a normal match. */
const NoEvents = ({ art, ...words }: NoEventsProps) => (
  <Card className="events-none">
    <img src={`/tournament-art/${art}-hero.webp`} alt="" />
    <EmptyState
      {...words}
      action={
        <ButtonLink to={currentProduct().routes.play} tone="gold">
          Play a match
        </ButtonLink>
      }
    />
  </Card>
)

type EventListProps = {
  hero?: ReactNode
  /**
   * Serves as the visible title and as the accessible name of the section.
   */
  heading: string
  /**
   * Applied to each card as it is, without a check against the event's dates, so it has to match
   * how `events` was selected.
   */
  status: EventState
  events: readonly FestivalEvent[]
  /**
   * Takes the place of the grid only; the hero and the heading, then with a count of 0, remain.
   */
  empty: ReactNode
}

const EventList = ({ hero, heading, status, events, empty }: EventListProps) => (
  // biome-ignore lint/a11y/noNoninteractiveTabindex: scrolling by keyboard
  <section className="events-list" tabIndex={0} aria-label={heading}>
    {hero}
    <Banner>
      <span>
        {heading} <b className="events-count">{events.length}</b>
      </span>
    </Banner>
    {events.length === 0 ? (
      empty
    ) : (
      <div className="events-grid">
        {events.map((event) => (
          <EventCard key={event.id} def={event} status={status} />
        ))}
      </div>
    )}
  </section>
)
