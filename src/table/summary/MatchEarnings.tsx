/*
 * Chooses what a finished match says about its reward: a note, or the amounts in a chip.
 * `MatchEarnings` passes the log to `useMatchReward` and first settles the cases that depend on
 * the log itself, which are practice matches and guests. The remaining cases go to
 * `MatchRewardNews`, which gives one state to both the visible text and the live region, so that
 * the two agree.
 */
import { useIdentity } from '../../accounts/session/playerIdentity'
import { hasMatchRewardAmounts, type MatchRewardState, useMatchReward } from '../../economy/rewards/useMatchReward'
import { Link } from '../../shell/history/Link'
import { formatCount } from '../../shell/texts/numberTexts'
import { LiveRegion } from '../frame/LiveRegion'
import { MatchRewardChip } from './MatchRewardChip'
import type { MatchLog } from './matchLog'
import './MatchEarnings.css'

/**
 * Keyed by the `reason` of an ineligible state. A reason without an entry gets the general
 * sentence in `matchRewardText`.
 */
const ERROR_TEXTS: Readonly<Record<string, string>> = {
  DAILY_LIMIT: 'You have earned all of today’s match rewards. This one is paid tomorrow.',
  INELIGIBLE_PROGRESS: 'This match was too short to earn a reward.',
}

/** Returns a text that explains why the player has not received the reward; null if rewards are switched off. */
export function matchRewardText(state: MatchRewardState): string | null {
  // There is no default case, so that under strict null checks a new `kind` without a text is a
  // compile error.
  switch (state.kind) {
    case 'idle':
    case 'loading':
      return 'Counting your reward…'
    case 'error':
      return 'Your reward is safe. It arrives as soon as the connection is back.'
    case 'ineligible':
      return ERROR_TEXTS[state.reason] ?? 'This match earned no reward.'
    // For these two kinds the sentence is shown only if `hasMatchRewardAmounts` is false. With
    // amounts, the chip and the announcement replace it.
    case 'granted':
    case 'already':
      return 'This match earned no reward.'
    case 'unauth':
    case 'guest':
      return 'Sign in again to collect the reward of this match.'
    case 'off':
      return null
  }
}

/** The rewards of the match, or the reason why there are none. */
export function MatchEarnings({ log }: { log: MatchLog }) {
  // Both hooks run before the first return, because React needs the same hooks in the same order
  // at every render. The reward hook is therefore also called for practice matches and guests.
  const state = useMatchReward({
    ...log.reward,
    matchId: log.matchId,
    tableTier: log.tableTier,
    owner: log.userId,
    enabled: true,
  })
  const identity = useIdentity()
  // The order of the checks counts. Rewards that are switched off hide the notes too, and practice
  // comes before the guest checks because a guest's practice match also has a null `userId`.
  if (state.kind === 'off') return null
  if (log.mode === 'practice') return <Note text="Practice is for learning: nothing to win, nothing to lose." />
  // The player was a guest during the match, and has signed in since.
  if (log.userId === null && identity.kind === 'member')
    return <Note text="You played as a guest. Your next match earns coins and XP." />
  if (log.userId === null)
    return (
      <Note text="You played as a guest, and guests earn no coins.">
        <Link to="/signin" data-testid="ms-earn-signin">
          Sign in before the next match
        </Link>
      </Note>
    )
  return <MatchRewardNews state={state} />
}

/** The state of a signed-in player's reward. Screen readers announce the final amounts only. */
export function MatchRewardNews({ state }: { state: MatchRewardState }) {
  const text = matchRewardText(state)
  return (
    <>
      <LiveRegion state={state} announcementsFor={rewardAnnouncement} label="Reward" testId="reward-words" />
      {hasMatchRewardAmounts(state) ? (
        <MatchRewardChip {...state.snapshot} />
      ) : (
        text && (
          <p className="ms-note" data-testid="ms-earnings-note">
            {text}
          </p>
        )
      )}
    </>
  )
}

/**
 * Reacts to a change of `kind`, not to each new state: idle, loading, granted gives one
 * announcement, at granted. If the first state is already a final one, `before` is null and it is
 * announced as well.
 */
function rewardAnnouncement(before: MatchRewardState | null, state: MatchRewardState): string[] {
  if (before?.kind === state.kind || state.kind === 'idle' || state.kind === 'loading') return []
  // The filter drops the null that `matchRewardText` returns for `off`, so nothing is announced
  // then.
  if (!hasMatchRewardAmounts(state)) return [matchRewardText(state)].filter((text) => text !== null)
  const { coinsAwarded, xpAwarded } = state.snapshot
  return [`Match reward: ${formatCount(coinsAwarded)} coins, ${formatCount(xpAwarded)} XP`]
}

function Note({ text, children }: { text: string; children?: React.ReactNode }) {
  return (
    <p className="ms-note" role="status" data-testid="ms-earnings-note">
      {text} {children}
    </p>
  )
}
