import { Chip } from '../../shell/controls/Card'
import './MatchBadge.css'

/** The label "Match", shown at the table if the match counts for the championship. */
export function MatchBadge() {
  return (
    <Chip
      tone="gold"
      className="match-badge"
      data-testid="game-match-mode-badge"
      role="status"
      aria-label="Match Mode — ranked championship"
    >
      Match
    </Chip>
  )
}
