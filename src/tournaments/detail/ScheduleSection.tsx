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
  seededPairs: number | null
  currentPhaseKey: PhaseKey | null
}

/** Returns the maximum number of players before the cup is seeded, and the actual number after that. */
function sizeText({ capacityPlayers, capacityPairs }: PrizePoolSummary, seededPairs: number | null): string {
  if (seededPairs === null) return ` · ${capacityPlayers} player capacity · ${capacityPairs} pair slots`
  return seededPairs > 0 ? ` · ${seededPairs} in the cup` : ''
}

/** Returns the format of a phase. After the seeding, the format of the cup includes the actual number of pairs. */
function formatText({ key, formatLabel }: CalendarEventPhase, seededPairs: number | null): string {
  if (key !== 'cup' || seededPairs === null) return formatLabel
  const [format] = formatLabel.split(' · ')
  return seededPairs > 0 ? `${format} · ${seededPairs} pairs` : format
}

export const ScheduleSection = ({ event, summary, seededPairs, currentPhaseKey }: ScheduleSectionProps) => (
  <>
    <h3 className="edv-label">Fixtures · 2v2 pairs{sizeText(summary, seededPairs)}</h3>
    <ol className="edv-phases">
      {event.phases.map((phase, index) => {
        const testId = `event-detail-phase-${phase.key}`
        const chip = phaseEntryChip(phase, summary.entryCoinsPerPlayer)
        return (
          <li key={phase.key} className="v-row" data-current={phase.key === currentPhaseKey} data-testid={testId}>
            <span className="edv-emblem">{index + 1}</span>
            <b className="v-heading">{phase.name}</b>
            <span className="v-note">
              {phaseWindowLabel(phase)} · {formatText(phase, seededPairs)}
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
