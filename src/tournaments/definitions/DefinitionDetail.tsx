import { Button } from '../../shell/controls/Button'
import { Card, Chip } from '../../shell/controls/Card'
import { formatCount } from '../../shell/texts/numberTexts'
import { StarEmblem } from './StarEmblem'
import type { PrizeSlot, TournamentDefinition } from './tournamentDefinitions'
import { NO_CASH_TEXT, tournamentFormatLabel } from './tournamentTexts'
import './DefinitionDetail.css'

type DefinitionDetailProps = {
  definition: TournamentDefinition
  /** Status of the demo tournament, for developers only. */
  demoStatus?: string
  onBack: () => void
}

/** Details of a planned tournament type. */
export function DefinitionDetail({ definition, demoStatus, onBack }: DefinitionDetailProps) {
  const { id, title, description, format, bestOf, capacity, registration, prizes } = definition
  const facts = [
    { key: 'format', label: 'Format', value: tournamentFormatLabel(format), note: `Best of ${bestOf}` },
    {
      key: 'capacity',
      label: 'Capacity',
      value: `${capacity} seats`,
      note: registration.allowBotFill ? 'AI fillers permitted' : 'Humans only',
    },
    { key: 'entry', label: 'Entry', value: 'Free · Preview', note: 'No real-money entry' },
    {
      key: 'availability',
      label: 'Availability',
      value: 'Coming Soon',
      note: 'Preview season — service ships in a future update.',
    },
  ]
  return (
    <section className="tour-detail" aria-label={`${title} — details`} data-testid={`tournaments-detail-${id}`}>
      <header>
        <Button
          size="small"
          aria-label="Back to all tournaments"
          data-testid="tournaments-detail-back"
          onClick={onBack}
        >
          ← All Tournaments
        </Button>
        <span className="tour-rings">
          <StarEmblem />
        </span>
        <h2 className="v-heading" data-testid={`tournaments-def-${id}`}>
          {title}
        </h2>
        <Chip data-status={demoStatus?.replaceAll('_', '-')} data-testid={`tournaments-def-${id}-status`}>
          {demoStatus?.replaceAll('_', ' ') ?? 'Preview'}
        </Chip>
        <p className="v-note" data-testid="tournaments-detail-desc">
          {description}
        </p>
      </header>
      <div className="tour-facts">
        {facts.map(({ key, label, value, note }) => (
          <Card key={key} data-testid={`tournaments-section-${key}`}>
            <small className="v-note">{label}</small>
            <b>{value}</b>
            <span className="v-note">{note}</span>
          </Card>
        ))}
      </div>
      <Card data-testid="tournaments-section-rewards">
        <small className="v-note">Rewards · In-game items only</small>
        <h3>In-game rewards:</h3>
        <ul aria-label="In-game rewards — top finishers" data-testid="tournaments-rewards-list">
          {prizes.slots.slice(0, 3).map((slot) => (
            <Prize key={slot.placements[0]} slot={slot} />
          ))}
        </ul>
      </Card>
      <p className="v-note" data-testid="tournaments-detail-compliance">
        {NO_CASH_TEXT}
      </p>
      <p hidden aria-hidden="true" data-testid="tournaments-cosmetic-note">
        Velmora Coins are an in-game soft currency without cash value. They cannot be bought back, withdrawn or
        exchanged.
      </p>
    </section>
  )
}

const Prize = ({ slot }: { slot: PrizeSlot }) => (
  <li>
    <b>#{slot.placements.join(' / ')}</b>
    <span role="img" aria-label="in-game soft currency, no cash value">
      {formatCount(slot.coins)} Velmora Coins
    </span>
    {slot.titleFlair && <span>profile title: {slot.titleFlair}</span>}
  </li>
)
