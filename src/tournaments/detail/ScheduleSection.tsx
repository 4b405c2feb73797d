import { Chip } from '../../shell/controls/Card'
import type { CalendarEvent, CalendarEventPhase, PhaseKey } from '../calendar/eventCalendar'
import { phaseWindowLabel } from '../calendar/phaseWindowLabel'
import { CoinGlyph } from '../prizes/CoinGlyph'
import type { PrizePoolSummary } from '../prizes/prizePool'
import { phaseEntryChip } from './detailTexts'

type ScheduleSectionProps = {
  event: CalendarEvent
  summary: PrizePoolSummary
  /** Number of pairs in the cup: null until it is known, 0 if the cup was not played. */
  drawnPairs: number | null
  currentPhaseKey: PhaseKey | null
}

/** Returns the maximum number of players before the cup is seeded, and the actual number after that. */
function sizeText({ capacityPlayers, capacityPairs }: PrizePoolSummary, drawnPairs: number | null): string {
  if (drawnPairs === null) return ` · ${capacityPlayers} player capacity · ${capacityPairs} pair slots`
  return drawnPairs > 0 ? ` · ${drawnPairs} in the cup` : ''
}

/** Returns the format of a phase. After the seeding, the format of the cup includes the actual number of pairs. */
function formatText({ key, formatLabel }: CalendarEventPhase, drawnPairs: number | null): string {
  if (key !== 'cup' || drawnPairs === null) return formatLabel
  const [format] = formatLabel.split(' · ')
  return drawnPairs > 0 ? `${format} · ${drawnPairs} pairs` : format
}

export const ScheduleSection = ({ event, summary, drawnPairs, currentPhaseKey }: ScheduleSectionProps) => (
  <>
    <h3 className="edv-label">Fixtures · 2v2 pairs{sizeText(summary, drawnPairs)}</h3>
    <ol className="edv-phases">
      {event.phases.map((phase, place) => {
        const testId = `event-detail-phase-${phase.key}`
        const chip = phaseEntryChip(phase, summary.entryCoinsPerPlayer)
        return (
          <li key={phase.key} className="v-row" data-current={phase.key === currentPhaseKey} data-testid={testId}>
            <span className="edv-emblem">{place + 1}</span>
            <b className="v-heading">{phase.name}</b>
            <span className="v-note">
              {phaseWindowLabel(phase)} · {formatText(phase, drawnPairs)}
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
