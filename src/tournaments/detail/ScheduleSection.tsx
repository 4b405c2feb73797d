import { Chip } from '../../shell/controls/Card'
import type { CalendarEvent, PhaseKey } from '../calendar/eventCalendar'
import { phaseWindowLabel } from '../calendar/phaseWindowLabel'
import { CoinGlyph } from '../prizes/CoinGlyph'
import type { PrizePoolSummary } from '../prizes/prizePool'
import { phaseEntryChip } from './detailTexts'

type ScheduleSectionProps = { event: CalendarEvent; summary: PrizePoolSummary; currentPhaseKey: PhaseKey | null }

export const ScheduleSection = ({ event, summary, currentPhaseKey }: ScheduleSectionProps) => (
  <>
    <h3 className="edv-label">
      Fixtures · 2v2 pairs · {summary.capacityPlayers} player capacity · {summary.capacityPairs} pair slots
    </h3>
    <ol className="edv-phases">
      {event.phases.map((phase, place) => {
        const testId = `event-detail-phase-${phase.key}`
        const chip = phaseEntryChip(phase, summary.entryCoinsPerPlayer)
        return (
          <li key={phase.key} className="v-row" data-current={phase.key === currentPhaseKey} data-testid={testId}>
            <span className="edv-emblem">{place + 1}</span>
            <b className="v-heading">{phase.name}</b>
            <span className="v-note">
              {phaseWindowLabel(phase)} · {phase.formatLabel}
            </span>
            <Chip
              tone={chip.tone === 'entry' ? 'gold' : undefined}
              role="img"
              aria-label={chip.aria}
              data-testid={`${testId}-status`}
            >
              {chip.tone === 'entry' && <CoinGlyph />}
              {chip.text}
            </Chip>
          </li>
        )
      })}
    </ol>
  </>
)
