import { ButtonLink } from '../../shell/controls/Button'
import { CategoryGlyph } from './eventGlyphs'
import type { FestivalEvent, FestivalStatus } from './festivalEvents'
import { FESTIVAL_REWARD_TEXT, formatEventDate } from './festivalTexts'
import './EventCard.css'

/** A festival event as a tile. While it is on, it leads to where it is played. */
export function EventCard({ def, status }: { def: FestivalEvent; status: FestivalStatus }) {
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
        <h3>{def.title}</h3>
        <span className="fev-status" data-status={status}>
          {status}
        </span>
      </header>
      <p className="fev-dates">
        {formatEventDate(def.startsAtIso)} → {formatEventDate(def.endsAtIso)}
      </p>
      <p className="fev-description">{def.description}</p>
      <p className="fev-reward">{FESTIVAL_REWARD_TEXT}</p>
      {status === 'active' && (
        <ButtonLink tone="gold" size="small" className="fev-cta" to={def.bannerCtaRoute}>
          {def.bannerCtaText}
        </ButtonLink>
      )}
    </article>
  )
}
