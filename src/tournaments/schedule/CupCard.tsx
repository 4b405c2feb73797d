/*
 * Renders one calendar event as a card with its artwork, status, timeline, entry price and prize.
 * The caller supplies the status and the cup, and from these `prizeHeadline` derives a single
 * prize that feeds both the large animated amount and the small chip. The button either reports
 * the slug to the caller or opens the event's address.
 */
import type { CSSProperties } from 'react'
import { useNavigate } from 'react-router'
import { Button } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { currentProduct } from '../../shell/product/product'
import { EventStatus } from '../calendar/EventStatus'
import type { CalendarEvent } from '../calendar/eventCalendar'
import type { PhaseStatus } from '../calendar/phaseStatus'
import { phaseWindowLabel } from '../calendar/phaseWindowLabel'
import type { SeededCup } from '../liveBracket/useSeededCups'
import { CoinGlyph } from '../prizes/CoinGlyph'
import { compactNumberText } from '../prizes/coinTexts'
import { PRIZE_LABELS, type PrizeHeadline, prizeHeadline } from '../prizes/prizeHeadline'
import { displayPhaseForStatus, hubStatusLabel } from './hubStatus'
import { usePoolCountUp } from './usePoolCountUp'
import './CupCard.css'

type CupCardProps = {
  event: CalendarEvent
  status: PhaseStatus
  /**
   * Without a cup the prize can still come from the calendar's estimate, as long as the status
   * allows it.
   */
  cup?: SeededCup | null
  onSelect?: (slug: string) => void
}

/**
 * `CSSProperties` has no custom properties, so they are added by name; a misspelt variable then
 * fails the type check.
 */
type EventColours = CSSProperties & Record<'--evt-primary' | '--evt-secondary' | '--evt-glow', string>

/**
 * Set on the card's root element, from where the variables are inherited by everything inside it.
 * Each card can so have its own palette with the same stylesheet.
 */
const coloursOf = ({ palette }: CalendarEvent): EventColours => ({
  '--evt-primary': palette.primary,
  '--evt-secondary': palette.secondary,
  '--evt-glow': palette.glow,
})

export function CupCard({ event, status, cup, onSelect }: CupCardProps) {
  const navigate = useNavigate()
  // Null for a cancelled cup, and for a closed, cancelled or awaited event whose prize pool is not
  // loaded. The large amount and the chip are then both left out, so the card never shows a zero
  // in place of an unknown prize.
  const prize = prizeHeadline(event, status, cup)
  // The state goes into the data attribute and the status badge, the label is the text that
  // players read.
  const { state, label } = hubStatusLabel(status)
  const testId = `event-card-${event.slug}`
  // A given `onSelect` replaces the navigation, it does not run in addition to it. The default
  // address carries the slug in `?event=`, the parameter from which the tournaments page picks its
  // event.
  const openDetails = () => {
    if (onSelect) onSelect(event.slug)
    else navigate(`${currentProduct().routes.tournaments}?event=${event.slug}`)
  }
  // The timeline lists all phases, while the strip below shows the window of just the phase that
  // fits the status. For the launch event on 18 June at 10:00 UTC, that is the cup later the same
  // day, 14:00–22:00.
  return (
    <article className="evc-card v-sheen" style={coloursOf(event)} data-testid={testId} data-status-state={state}>
      <i className="evc-corner" aria-hidden="true" />
      <i className="evc-corner evc-corner-end" aria-hidden="true" />
      <div className="evc-hero">
        <picture className="evc-art">
          <source type="image/webp" srcSet={event.heroImageWebp} />
          <img src={event.heroImagePng} alt="" loading="lazy" />
        </picture>
        <div className="evc-marks">
          <Chip className="evc-badge">{event.badge}</Chip>
          <EventStatus state={state} data-testid={`${testId}-status`}>
            {label}
          </EventStatus>
        </div>
        <div className="evc-plate">
          <div className="evc-words">
            <h3 className="v-heading" data-testid={`${testId}-title`}>
              {event.title}
            </h3>
            <p className="v-note evc-subtitle" data-testid={`${testId}-window`}>
              {event.subtitle}
            </p>
            <p className="v-note" data-testid={`${testId}-tagline`}>
              {event.tagline}
            </p>
          </div>
          {prize && (
            <p className="evc-prize" data-testid={`${testId}-prize-stat`}>
              <PrizeAmount coins={prize.coins} />
              <small className="v-note">{PRIZE_LABELS[prize.kind]}</small>
            </p>
          )}
          <ol className="evc-timeline" aria-label="Tournament phase timeline" data-testid={`${testId}-timeline`}>
            {event.phases.map((phase, stop) => (
              <li key={phase.key} className="v-note" data-phase={phase.key} data-stop-index={stop}>
                <b>{phase.name}</b>
                <span>{phaseWindowLabel(phase)}</span>
              </li>
            ))}
          </ol>
        </div>
      </div>
      <div className="evc-body">
        <p className="v-note evc-window" data-testid={`${testId}-window-strip`}>
          {phaseWindowLabel(displayPhaseForStatus(event, status))}
        </p>
        <EntryChip event={event} />
        {prize && <PoolChip event={event} prize={prize} />}
        <Button
          tone="green"
          size="small"
          className="evc-open"
          aria-label={`View ${event.title} bracket and full schedule`}
          data-testid={`${testId}-view-bracket`}
          onClick={openDetails}
        >
          View Bracket
          <svg viewBox="0 0 24 24" aria-hidden="true">
            <path d="M4 12h15m-6-6 6 6-6 6" />
          </svg>
        </Button>
      </div>
    </article>
  )
}

/** The animated prize. It is a separate component because it renders again in every frame of the animation. */
const PrizeAmount = ({ coins }: { coins: number }) => <b>{usePoolCountUp(coins)}</b>

/**
 * The role of an image makes screen readers announce the label instead of the contents. The label
 * has the exact number of coins, the visible text the short form, for example 2.5k for 2500.
 */
const EntryChip = ({ event }: { event: CalendarEvent }) => (
  <span
    className="v-note"
    role="img"
    aria-label={`Entry: ${event.entryCoinsPerPlayer} Velmora Coins per player, paid once at registration. No additional entry fee for qualified players.`}
    data-testid={`event-card-${event.slug}-entry-coins`}
  >
    <CoinGlyph />
    {compactNumberText(event.entryCoinsPerPlayer)}/player · paid once
  </span>
)

/**
 * Has wording of its own for the two kinds that need an explanation when read aloud, and reuses
 * the visible labels for the others. A new kind of prize needs an entry here, because `PoolChip`
 * looks its text up by kind.
 */
const SCREEN_READER_TEXTS = {
  guaranteed: 'Guaranteed launch prize pool',
  projected: 'Projected prize pool at full capacity',
  drawn: PRIZE_LABELS.drawn,
  paid: PRIZE_LABELS.paid,
}

/**
 * The wording depends on the kind: 500,000 guaranteed coins read "500k 🪙 guaranteed", 304,000
 * projected ones "Pool ~304k 🪙", and 57,000 paid ones "Paid 57k 🪙". The tilde marks the projection
 * alone, since drawn and paid pools are actual amounts. Unlike the large prize, this amount is not
 * animated.
 */
function PoolChip({ event, prize: { kind, coins } }: { event: CalendarEvent; prize: PrizeHeadline }) {
  const amount = `${compactNumberText(coins)} 🪙`
  return (
    <span
      className="v-note evc-chip-pool"
      role="img"
      aria-label={`${SCREEN_READER_TEXTS[kind]}: ${coins} Velmora Coins`}
      data-testid={`event-card-${event.slug}-prize-pool`}
    >
      {kind === 'guaranteed' ? (
        <>
          <b>{amount}</b> guaranteed
        </>
      ) : (
        <>
          {kind === 'paid' ? 'Paid' : 'Pool'} <b>{kind === 'projected' ? `~${amount}` : amount}</b>
        </>
      )}
    </span>
  )
}
