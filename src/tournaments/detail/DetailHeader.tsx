import { Button } from '../../shell/controls/Button'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { EventStatus } from '../calendar/EventStatus'
import type { CalendarEvent } from '../calendar/eventCalendar'
import type { PhaseStatusLabel } from '../calendar/phaseStatusLabel'
import { PRIZE_LABELS, type PrizeHeadline } from '../prizes/prizeHeadline'
import { compactPrizeFigure } from './detailTexts'
import './DetailHeader.css'

type DetailHeaderProps = {
  event: CalendarEvent
  status: PhaseStatusLabel
  prize: PrizeHeadline | null
  isRulesOpen: boolean
  isPhone: boolean
  onBack: () => void
  onRules: () => void
}

/** Returns for example "Guaranteed Prize Pool". */
const asTitle = (label: string) => label.replace(/ \w/g, (start) => start.toUpperCase())

export function DetailHeader({ event, status, prize, isRulesOpen, isPhone, onBack, onRules }: DetailHeaderProps) {
  const aside = isPhone ? 'v-unseen' : ''
  return (
    <header className="edv-header premium-detail-stage-header">
      <picture className="edv-hero">
        <source type="image/webp" srcSet={event.heroImageWebp} />
        <img src={event.heroImagePng} alt="" loading="eager" />
      </picture>
      <Button size="small" aria-label="Back to all events" data-testid="event-detail-back" onClick={onBack}>
        ← All Events
      </Button>
      <picture hidden>
        <source type="image/webp" srcSet={event.thumbWebp} />
        <img src={event.thumbPng} alt="" loading="lazy" />
      </picture>
      <div className="edv-titlebox">
        <Eyebrow className={aside}>{event.subtitle}</Eyebrow>
        <h2 className="v-heading v-line" data-testid="event-detail-title">
          {event.title}
        </h2>
      </div>
      {event.tagline && (
        <p className={`v-line ${aside}`} data-testid="event-detail-tagline">
          {event.tagline}
        </p>
      )}
      <EventStatus state={status.state} data-testid="event-detail-status">
        {status.label}
      </EventStatus>
      <Button
        size="small"
        className="edv-rules"
        aria-label="Show tournament rules, fees, and refund policy"
        aria-haspopup="dialog"
        aria-expanded={isRulesOpen}
        data-testid="event-detail-rules-btn"
        onClick={onRules}
      >
        Rules
      </Button>
      <p className="edv-stat" data-testid="event-detail-header-stat">
        {prize && (
          <>
            <b>{compactPrizeFigure(prize.coins)}</b>
            <span>{asTitle(PRIZE_LABELS[prize.kind])}</span>
          </>
        )}
        <small
          className={`v-note event-colour ${aside}`}
          data-state={status.state}
          data-testid="event-detail-countdown"
        >
          {status.label}
        </small>
      </p>
    </header>
  )
}
