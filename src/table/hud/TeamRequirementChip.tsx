/*
 * Shows the points a team needs to win the hand. The two exported components each take the team
 * and target from their own model and hand them to one shared chip, which words the title from the
 * viewer's point of view. The target is displayed as received; nothing is calculated here.
 */
import type { BiddingTeamRequirement, NonBiddingTeamRequirement } from '../../engine/rules/handOutcome'
import type { Team } from '../../engine/rules/seats'
import { useCx } from '../profile/useCx'
import { memoByContent } from '../stage/memoByContent'
import { useStageFlag } from '../stage/stageFlags'
import './hud.css'

interface TeamRequirementChipProps {
  testId: string
  biddingRole: 'bidding' | 'non-bidding'
  team: Team
  localTeam: Team | null | undefined
  target: number
  /** The title for spectators, who have no team. */
  neutralTitle: string
}

const TeamRequirementChip = memoByContent(function TeamRequirementChip(props: TeamRequirementChipProps) {
  const { testId, biddingRole, team, localTeam, target, neutralTitle } = props
  const cx = useCx()
  // Called in the shared chip, so both exported variants use the same flag.
  useStageFlag('targets')
  // A spectator's null or undefined `localTeam` matches no team, so the chip is not marked as the
  // viewer's.
  const isMine = localTeam === team
  // The order matters: the viewer's own team comes first, then any other viewer with a team, and
  // only a viewer without one gets `neutralTitle`.
  const title = isMine ? 'YOUR TARGET' : localTeam ? 'OPPONENT TARGET' : neutralTitle
  // The `status` role is a polite live region by default. `aria-live="off"` overrides that, so a
  // changed target does not interrupt a screen reader, but the label can still be read on demand.
  return (
    <div
      className={cx('pt-hud-chip pt-plate pt-requirement')}
      data-testid={testId}
      data-team={team}
      data-role={biddingRole}
      data-viewer-team={isMine ? 'true' : 'false'}
      role="status"
      aria-live="off"
      aria-label={`${isMine ? 'Your' : 'Opponent'} target: ${target} points to win the hand.`}
    >
      <span className={cx('pt-requirement__title')} data-testid={`${testId}-title`}>
        {title}
      </span>
      <span className={cx('pt-requirement__value')} data-testid={`${testId}-value`}>
        {target}
      </span>
    </div>
  )
})

interface RequirementProps<Model> {
  model: Model
  localTeam?: Team | null
}

/**
 * Passes on the target of the team that did not win the bid, which is why the team comes from
 * `nonBiddingTeam`.
 */
export function NonBiddingTeamRequirementChip({ model, localTeam }: RequirementProps<NonBiddingTeamRequirement>) {
  return (
    <TeamRequirementChip
      testId="non-bidding-team-requirement"
      biddingRole="non-bidding"
      team={model.nonBiddingTeam}
      localTeam={localTeam}
      target={model.target}
      neutralTitle="Non-Bidding Team Requirement"
    />
  )
}

export function BiddingTeamRequirementChip({ model, localTeam }: RequirementProps<BiddingTeamRequirement>) {
  return (
    <TeamRequirementChip
      testId="bidding-team-requirement"
      biddingRole="bidding"
      team={model.biddingTeam}
      localTeam={localTeam}
      target={model.target}
      neutralTitle="Bidding Team Requirement"
    />
  )
}
