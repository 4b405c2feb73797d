import { formatRelativeTime } from '../../shell/texts/relativeTime'
import type { MatchHistoryItem } from '../career/matchHistory'
import { MatchOutcomeMedallion } from './MatchOutcomeMedallion'
import './MatchHistoryCard.css'
import '../../shell/controls/layout.css'

type MatchHistoryCardProps = {
  record: MatchHistoryItem
  index: number
  /** Text between the numbers of lifelines of the two teams, such as "—". */
  scoreSeparator?: string
  testId?: string
}

/** List item for a completed match: result and remaining lifelines of both teams. */
export function MatchHistoryCard({
  record,
  index,
  scoreSeparator = '·',
  testId = 'match-history-card',
}: MatchHistoryCardProps) {
  const { outcome, myLives, opLives, mode, endedAt } = record
  return (
    <li
      className="v-row match-card"
      style={{ animationDelay: `${index * 60}ms` }}
      data-testid={`${testId}-${index}`}
      data-outcome={outcome}
    >
      <MatchOutcomeMedallion outcome={outcome} />
      <div className="v-heading match-card-score">
        <strong>{myLives}</strong> {scoreSeparator} {opLives}
      </div>
      <div className="v-note">{mode === 'private' ? 'Private' : 'Quick'}</div>
      <div className="v-note">{formatRelativeTime(endedAt)}</div>
    </li>
  )
}
