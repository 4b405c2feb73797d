/*
 * Shows how an online match ended for one player: the winner, the remaining lifelines and what the
 * player earned. Everything about the winner is worked out from the score in the table's snapshot,
 * and the player's seat decides from which side it is told. Guests get a hint about signing in
 * instead of rewards.
 */
import type { MatchRewardState } from '../../economy/rewards/useMatchReward'
import { matchWinner } from '../../engine/rules/lifelines'
import { otherTeam, type SeatId, TEAM_OF_SEAT, teamLabel } from '../../engine/rules/seats'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { MatchEndConfetti } from '../../table/notices/MatchEndConfetti'
import { MatchRewardNews } from '../../table/summary/MatchEarnings'
import { leavingCostText, useLeavingCost } from '../leavingCost/useLeavingCost'

interface MatchResultProps {
  table: Pick<RoomPublicSnapshot, 'roomId' | 'matchScore'>
  mySeat: SeatId
  reward: MatchRewardState
  isSignedIn: boolean
}

/** The ids of the texts with the winner and the lifelines. */
export const MATCH_RESULT_IDS = ['match-winner', 'match-lifelines'] as const

/** The result of an online match, with this player's rewards. */
export function MatchResult({ table, mySeat, reward, isSignedIn }: MatchResultProps) {
  // A snapshot without a score counts as 0 for both teams.
  const { TeamA = 0, TeamB = 0 } = table.matchScore ?? {}
  const lifelines = { A: TeamA, B: TeamB }
  const myTeam = TEAM_OF_SEAT[mySeat]
  const winner = matchWinner(lifelines)
  // The winner's number comes first: if B wins with 5 against 0, the line reads "5 to 0
  // lifelines". Without a winner, the player's own team leads.
  const firstTeam = winner ?? myTeam
  // Also false when nobody has won, so the heading is then "Well played" and there is no confetti.
  const isWon = winner === myTeam
  const leavingCost = useLeavingCost(table.roomId, { isRepeated: true })
  return (
    <div className="rematch-result" data-team={winner} data-testid="rematch-result">
      {isWon && <MatchEndConfetti />}
      <Eyebrow>{isWon ? 'Victory' : 'Well played'}</Eyebrow>
      <h3 className="v-heading" id={MATCH_RESULT_IDS[0]}>
        {winner ? `${teamLabel(winner, myTeam, 'full')} wins` : 'The match is over'}
      </h3>
      <p className="rematch-lifelines" id={MATCH_RESULT_IDS[1]}>
        {/* Continues the sentence about the winner. */}
        <b>{lifelines[firstTeam]}</b> to <b>{lifelines[otherTeam(firstTeam)]}</b> lifelines
      </p>
      {isSignedIn ? (
        <MatchRewardNews state={reward} />
      ) : (
        <p className="rematch-guest">You played as a guest. Players who sign in before the match earn coins and XP.</p>
      )}
      {leavingCost > 0 && <p className="rematch-guest">{leavingCostText(leavingCost)}</p>}
    </div>
  )
}
