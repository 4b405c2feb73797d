/*
 * Shows one festival as a card with its emblem, dates, description and reward note. The caller
 * passes the state in and the card reads no clock, so a festival that starts or ends changes its
 * chip and its link when the parent renders again with a new `status`.
 */
import { ButtonLink } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import type { EventState } from '../calendar/datedEvent'
import { CategoryGlyph } from './eventGlyphs'
import type { FestivalEvent } from './festivalEvents'
import { FESTIVAL_REWARD_TEXT, formatEventDate } from './festivalTexts'
import './EventCard.css'

/**
 * `ended` has a key with the value undefined, so its chip gets no tone. `as const` keeps the
 * literal values, which stops them from widening to plain strings when they are passed to `Chip`.
 */
const CHIP_TONES = { active: 'gold', upcoming: 'good', ended: undefined } as const

/** A festival as a tile. Active festivals link to the page where they are played. */
export function EventCard({ def, status }: { def: FestivalEvent; status: EventState }) {
  return (
    <article
      className="fev-card v-card"
      data-status={status}
      data-category={def.category}
      data-testid={`event-${def.id}`}
    >
      <span className="fev-emblem">
        <CategoryGlyph category={def.category} />
      </span>
      <header className="fev-head">
        <h3 className="v-heading">{def.title}</h3>
        <Chip tone={CHIP_TONES[status]}>{status}</Chip>
      </header>
      <p className="v-note fev-dates">
        {formatEventDate(def.startsAtIso)} → {formatEventDate(def.endsAtIso)}
      </p>
      <p className="v-note">{def.description}</p>
      <p className="v-note fev-reward">{FESTIVAL_REWARD_TEXT}</p>
      {status === 'active' && (
        <ButtonLink tone="gold" size="small" className="fev-cta" to={def.bannerCtaRoute}>
          {def.bannerCtaText}
        </ButtonLink>
      )}
    </article>
  )
}
