import { type Team, teamLabel } from '../../engine/rules/seats'
import { useValueFlash } from '../../shell/celebration/useValueFlash'
import { LifelinePips } from '../hud/LifelinePips'
import { useCx } from '../profile/useCx'

interface ScorecardTeamBlockProps {
  team: Team
  localTeam: Team | null
  isBidder: boolean
  handPoints: number
  /** The points of the face-up cards in the team's tricks. Shown only if `closedPoints` is set, too. */
  openPoints?: number
  /** The points of the face-down cards in the team's tricks. */
  closedPoints?: number
  target: number
  /** Whether the team has won the hand; `null` while the hand is still being played. */
  won: boolean | null
  lifelines: number
  livesLost: number
}

export function ScorecardTeamBlock(props: ScorecardTeamBlockProps) {
  const { team, localTeam, isBidder, handPoints, openPoints, closedPoints, target, won, lifelines, livesLost } = props
  const cx = useCx()
  const id = team.toLowerCase()
  const hasBreakdown = openPoints !== undefined && closedPoints !== undefined
  return (
    <section
      className={cx('pt-team-block', isBidder && 'pt-team-block--bidder', won && 'pt-team-block--won')}
      data-team={team}
    >
      <h3>
        {teamLabel(team, localTeam, 'full')}
        {won !== null && <span className={cx('pt-team-block__badge')}>{won ? 'Won' : 'Lost'}</span>}
      </h3>
      <dl data-testid={hasBreakdown ? `scorecard-breakdown-${id}` : undefined}>
        {hasBreakdown ? (
          <>
            <Row label="Open points" value={openPoints} testId={`scorecard-open-${id}`} />
            <Row label="Closed points" value={closedPoints} testId={`scorecard-closed-${id}`} />
            <Row label="Total" value={handPoints} testId={`scorecard-total-${id}`} isTotal />
          </>
        ) : (
          <Row label="Hand pts" value={handPoints} isTotal />
        )}
        <Row label="Target" prefix="needed " value={target} />
      </dl>
      {/* A team can lose only the lifelines that it has. At 0 the number of lost lifelines is therefore unknown and
          not animated. */}
      <LifelinePips lit={lifelines} lost={lifelines > 0 ? livesLost : 0} />
    </section>
  )
}

interface RowProps {
  label: string
  value: number
  prefix?: string
  testId?: string
  isTotal?: boolean
}

function Row({ label, value, prefix, testId, isTotal }: RowProps) {
  const cx = useCx()
  const isFlashing = useValueFlash(value)
  return (
    <div className={cx('pt-team-block__row', isTotal && 'pt-team-block__row--total')}>
      <dt>{label}</dt>
      <dd className={isFlashing ? 't-score-flash' : undefined} data-testid={testId}>
        {prefix}
        {value}
      </dd>
    </div>
  )
}
