import { useWhoPlays } from '../../accounts/session/whoPlays'
import { hasMatchRewardAmounts, type MatchRewardState, useMatchReward } from '../../economy/rewards/useMatchReward'
import { Link } from '../../shell/history/Link'
import { MatchRewardChip } from './MatchRewardChip'
import type { MatchStory } from './matchStory'
import './MatchEarnings.css'

const REFUSALS: Readonly<Record<string, string>> = {
  DAILY_LIMIT: 'You have earned all of today’s match rewards. More tomorrow.',
  INELIGIBLE_PROGRESS: 'This match was too short to earn a reward.',
}

/** Returns the text for a reward that is not paid, or not yet. */
export function matchRewardText(state: MatchRewardState): string | null {
  switch (state.kind) {
    case 'idle':
    case 'loading':
      return 'Counting your reward…'
    case 'error':
      return 'Your reward is safe. It arrives as soon as the connection is back.'
    case 'ineligible':
      return REFUSALS[state.reason] ?? 'This match earned no reward.'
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
export function MatchEarnings({ story }: { story: MatchStory }) {
  const state = useMatchReward({
    ...story.reward,
    matchId: story.matchId,
    tableTier: story.tableTier,
    owner: story.userId,
    enabled: true,
  })
  const who = useWhoPlays()
  if (state.kind === 'off') return null
  if (story.mode === 'practice') return <Note text="Practice is for learning: nothing to win, nothing to lose." />
  // The player may have signed in since the match and come back to this page.
  if (story.userId === null && who.kind === 'member')
    return <Note text="You played as a guest. Your next match earns coins and XP." />
  if (story.userId === null)
    return (
      <Note text="You played as a guest.">
        <Link to="/signin" data-testid="ms-earn-signin">
          Sign in to earn coins and XP
        </Link>
      </Note>
    )
  return <MatchRewardNews state={state} />
}

/** The state of a signed-in player's reward. */
export function MatchRewardNews({ state }: { state: MatchRewardState }) {
  if (hasMatchRewardAmounts(state)) return <MatchRewardChip {...state.snapshot} />
  const text = matchRewardText(state)
  return text && <Note text={text} />
}

function Note({ text, children }: { text: string; children?: React.ReactNode }) {
  return (
    <p className="ms-note" role="status" data-testid="ms-earnings-note">
      {text} {children}
    </p>
  )
}
