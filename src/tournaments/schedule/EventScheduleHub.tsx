/*
 * Shows the calendar's events as a row of cards with arrows and dots. Each event is joined with
 * its seeded cup and the player's entry to give one status, and these statuses decide both the
 * cards and the headline. The scrolling list is shared with `useCarousel` through a ref: the
 * controls ask it to go to a card, and the index it returns marks the current dot and disables the
 * arrows at the ends.
 */
import { useRef } from 'react'
import { HeroHead } from '../../shell/controls/HeroHead'
import { EVENT_CALENDAR } from '../calendar/eventCalendar'
import { useEventTime } from '../calendar/useEventTime'
import type { OwnEntryState } from '../entry/ownCups'
import { displayedStatus } from '../liveBracket/displayedStatus'
import { type SeededCups, seededCupOf } from '../liveBracket/useSeededCups'
import { CupCard } from './CupCard'
import { isSeasonOver } from './hubStatus'
import { useCarousel } from './useCarousel'
import '../../shell/chrome/LandscapePages.css'
import './EventScheduleHub.css'

type EventScheduleHubProps = {
  /** Shows the schedule as of this time. Default: now. */
  nowIso?: string
  /**
   * Undefined until the cups are loaded. The cards are shown meanwhile, with what the calendar
   * alone can tell.
   */
  cups?: SeededCups
  /** Returns the player's entry in an event. */
  entryStateIn?: (slug: string) => OwnEntryState
  /** Called when the player selects an event. By default, the details of the event are opened. */
  onSelectEvent?: (slug: string) => void
}

/** The events of the calendar, each in its own panel: side by side, or one at a time on small screens. */
export function EventScheduleHub({ nowIso, cups, entryStateIn, onSelectEvent }: EventScheduleHubProps) {
  // The tournaments page passes its own time, so both agree. Without one, the hook keeps the time
  // current and the cards change when a phase starts.
  const time = useEventTime(EVENT_CALENDAR, nowIso)
  // Must stay on the element that scrolls, because the carousel works with its width and scroll
  // position.
  const row = useRef<HTMLUListElement>(null)
  const { index, goTo } = useCarousel(row, EVENT_CALENDAR.length)
  // The property names match the props of `CupCard`, since each object is spread into it below.
  const cards = EVENT_CALENDAR.map((event) => {
    const cup = seededCupOf(cups, event.slug)
    // Without `entryStateIn` the player's entry is undefined, and the status rests on the event,
    // the time and the cup.
    return { event, cup, status: displayedStatus(event, time, entryStateIn?.(event.slug), cup) }
  })
  // Uses the statuses shown on the cards rather than the dates, so the headline cannot contradict
  // them.
  const isOver = isSeasonOver(cards.map(({ status }) => status))
  // The arrows pass the neighbouring index without limiting it; being disabled on the first and
  // last card is what keeps it in range. Cards and dots both follow the order of the calendar, so
  // a dot's position is also the index of its card.
  return (
    <section className="esh-root" data-testid="event-schedule-hub">
      <HeroHead
        eyebrow="Featured Events"
        title={
          <span data-testid="event-schedule-title">{isOver ? 'The season has ended' : 'Live Tournament Schedule'}</span>
        }
        aside={
          isOver
            ? 'These were its cups. Any new ones will be announced here.'
            : '2v2 partner brackets · Open Round → Cup → Final Table'
        }
      />
      <section className="esh-slider" aria-roledescription="carousel" aria-label="Tournament schedule slider">
        <Arrow direction="prev" label="Previous tournament" disabled={index === 0} onClick={() => goTo(index - 1)} />
        <ul className="esh-grid" data-testid="event-schedule-grid" ref={row}>
          {cards.map((card) => (
            <li key={card.event.slug}>
              <CupCard {...card} onSelect={onSelectEvent} />
            </li>
          ))}
        </ul>
        <Arrow
          direction="next"
          label="Next tournament"
          disabled={index === EVENT_CALENDAR.length - 1}
          onClick={() => goTo(index + 1)}
        />
        <div
          className="esh-dots"
          role="tablist"
          aria-label="Tournament slider position"
          data-testid="event-schedule-slider-dots"
        >
          {EVENT_CALENDAR.map((event, cardIndex) => (
            <button
              key={event.slug}
              type="button"
              role="tab"
              aria-label={`Go to ${event.title}`}
              aria-current={cardIndex === index}
              aria-selected={cardIndex === index}
              data-testid={`event-schedule-slider-dot-${cardIndex}`}
              onClick={() => goTo(cardIndex)}
            />
          ))}
        </div>
      </section>
      <p className="v-note esh-compliance" data-testid="event-schedule-compliance">
        {/* Small screens hide the page header, which also says that the season has ended. */}
        {isOver && <b className="esh-over">The season has ended. </b>}
        In-game items only · No cash value · No real-money prizes · No withdrawals
      </p>
    </section>
  )
}

type ArrowProps = { direction: 'prev' | 'next'; label: string; disabled: boolean; onClick: () => void }

/**
 * The direction selects the symbol, the test id and the `data-way` attribute, but not the
 * movement, which comes from `onClick`. The symbol says little when read aloud, so the label names
 * the button.
 */
const Arrow = ({ direction, label, disabled, onClick }: ArrowProps) => (
  <button
    type="button"
    className="lp-arrow esh-arrow"
    data-way={direction}
    aria-label={label}
    aria-disabled={disabled}
    disabled={disabled}
    data-testid={`event-schedule-slider-${direction}`}
    onClick={onClick}
  >
    {direction === 'prev' ? '◀' : '▶'}
  </button>
)
