/*
 * Shows one missed match with its final score and claims its reward while the dialog is open. The
 * match comes from the locally saved list, and closing the dialog removes it from there, which
 * lets the parent move on to the next one.
 */
import { useId } from 'react'
import { useMatchReward } from '../../economy/rewards/useMatchReward'
import { Button } from '../../shell/controls/Button'
import { Dialog } from '../../shell/controls/Dialog'
import { MatchResult } from '../rematch/MatchResult'
import { type MissedMatch, missedMatches, outcomeOf } from './missedMatches'
import '../rematch/RematchModal.css'
import './MissedMatchDialog.css'

/** The result and the reward of a match whose end the player missed. */
export function MissedMatchDialog({ match, userId }: { match: MissedMatch; userId: string }) {
  const titleId = useId()
  // The match id doubles as the table code, both for MatchResult and in the text below. The
  // renamed lifelines supply the keys of matchScore.
  const { match_id: matchId, seat_id: seat, lifelines_a: TeamA, lifelines_b: TeamB } = match
  const reward = useMatchReward({
    owner: userId,
    matchId,
    mode: 'private',
    outcome: outcomeOf(match),
    matchType: 'completed',
    handsPlayed: match.hands_played,
    enabled: true,
  })
  // Filters the list as it is at the moment of closing, so matches collected while the dialog was
  // open are kept.
  const close = () =>
    void missedMatches.update((matches) => matches.filter((missedMatch) => missedMatch.match_id !== matchId))
  return (
    <Dialog className="missed-match" labelledBy={titleId} testId="missed-match" onDismiss={close}>
      <div className="v-sheet missed-match-card">
        <MatchResult
          table={{ roomId: matchId, matchScore: { TeamA, TeamB } }}
          mySeat={seat}
          reward={reward}
          isSignedIn
        />
        <div className="missed-match-news">
          <h2 className="v-heading" id={titleId}>
            Your match is over
          </h2>
          <p className="v-note">
            Table <b>{matchId}</b> played on to the end while you were away.
          </p>
          <Button tone="gold" data-testid="missed-match-continue" onClick={close}>
            Continue
          </Button>
        </div>
      </div>
    </Dialog>
  )
}
