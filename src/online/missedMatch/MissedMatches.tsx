import { useEffect, useId } from 'react'
import { useMatchReward } from '../../economy/rewards/useMatchReward'
import { Button } from '../../shell/controls/Button'
import { Dialog } from '../../shell/controls/Dialog'
import { useWhenNoDialog } from '../../shell/controls/useWhenNoDialog'
import { onReconnectOrReturn } from '../../shell/device/onReconnectOrReturn'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { MatchResult } from '../rematch/MatchResult'
import { useLastPrivateRoom } from '../room/privateRoomSession'
import { collectMissedMatches, type MissedMatch, missedMatches, outcomeOf } from './missedMatches'
import '../rematch/RematchModal.css'
import './MissedMatches.css'

const POLL_INTERVAL_MS = 15_000
/**
 * The delay before the result is shown. Shorter than the delay of the dialog for a new level, so that the result is
 * shown first.
 */
const RESULT_DELAY_MS = 200

/** Shows the results and rewards of matches that ended while the player was disconnected or the phone was asleep. */
export function MissedMatches({ userId, coversDialogs }: { userId: string; coversDialogs?: boolean }) {
  const [match] = useLocalRecord(missedMatches)
  const hasSeat = useLastPrivateRoom() !== null
  useEffect(() => {
    const poll = () => {
      if (!document.hidden) void collectMissedMatches(userId)
    }
    poll()
    const stop = onReconnectOrReturn(poll)
    // If the player still has a seat, the match there may still be running. The page then polls until it has ended.
    const timer = hasSeat ? setInterval(poll, POLL_INTERVAL_MS) : undefined
    return () => {
      stop()
      clearInterval(timer)
    }
  }, [userId, hasSeat])
  const canShowDialog = useWhenNoDialog(match !== undefined, { waitMs: RESULT_DELAY_MS, coversDialogs })
  return match && canShowDialog && <MissedMatchDialog key={match.match_id} match={match} userId={userId} />
}

function MissedMatchDialog({ match, userId }: { match: MissedMatch; userId: string }) {
  const titleId = useId()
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
