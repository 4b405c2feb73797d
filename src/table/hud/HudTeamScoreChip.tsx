/*
 * Combines two values of a team's score: `lifelines` lights the dots, while `matchPoints` drives
 * the figure beside them. The figure counts towards a new value, and the chip carries a bumping
 * class for a while after the change.
 */
import { type Team, teamLabel } from '../../engine/rules/seats'
import type { TableTeamScore } from '../../engine/view/tableView'
import { useValueFlash } from '../../shell/celebration/useValueFlash'
import { useCountUp } from '../../shell/hooks/useCountUp'
import { useCx } from '../profile/useCx'
import { memoByContent } from '../stage/memoByContent'
import { LifelinePips } from './LifelinePips'
import './hud.css'

/**
 * Longer than the 700 ms given to the count below, so the highlight outlasts the moving figure.
 */
const BUMP_MS = 900

interface HudTeamScoreChipProps {
  side: 'left' | 'right'
  team: Team
  localTeam?: Team | null
  score: TableTeamScore
}

/** A team's remaining lifelines, shown as a row of dots and as a number. */
export const HudTeamScoreChip = memoByContent(function HudTeamScoreChip(props: HudTeamScoreChipProps) {
  const { side, team, localTeam, score } = props
  const cx = useCx()
  // Rounding down keeps the figure whole while it counts. The width class depends on `shown`, so
  // it switches when the displayed figure passes 99, not when the score changes.
  const { shown } = useCountUp(score.matchPoints, {
    durationMs: 700,
    roundValue: Math.floor,
    respectsReducedMotion: true,
  })
  // Watches the real score instead of `shown`, so the steps of the count are not taken for
  // changes.
  const isBumping = useValueFlash(score.matchPoints, BUMP_MS)
  return (
    <div
      className={cx('pt-hud-chip pt-plate pt-score-chip', isBumping && 'pt-score-chip--bumping')}
      data-testid={`chip-score-${team}`}
      translate="no"
      data-side={side}
      data-team={team}
    >
      <div className={cx('pt-score-chip__team')}>
        <span className={cx('pt-score-chip__label')}>{teamLabel(team, localTeam, 'compact')}</span>
        <LifelinePips lit={score.lifelines} />
      </div>
      <span className={cx('pt-score-chip__figure', shown > 99 && 'pt-score-chip__figure--long')}>{shown}</span>
    </div>
  )
})
