import { useEffect, useRef, useSyncExternalStore } from 'react'
import { ownerId, useWhoPlays, type WhoPlays, whoPlays } from '../../accounts/session/whoPlays'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { checkSignedInMatch, type RewardedMatch } from './matchEligibility'
import { claimMatchReward, type MatchClaimState, readMatchClaim, subscribeToMatchClaims } from './matchRewardClaims'

export type MatchRewardState = MatchClaimState | { readonly kind: 'off' | 'unauth' | 'guest' }

export type MatchRewardRequest = RewardedMatch & {
  /** The account that played it, also while its session is not confirmed; null for a guest. */
  readonly owner: string | null
  readonly tableTier?: string
  /** The match is over. */
  readonly enabled: boolean
}

function gateOf(request: MatchRewardRequest, who: WhoPlays): MatchRewardState | null {
  if (!isFeatureEnabled('economy_phase2')) return { kind: 'off' }
  if (!request.owner) return { kind: 'unauth' }
  if (ownerId(who) !== request.owner) return { kind: 'guest' }
  const answer = checkSignedInMatch(request)
  return answer.eligible ? null : { kind: 'ineligible', reason: answer.reason }
}

/** Claims the reward of a finished match, once. The claim goes on without the page, and waits for its player's session. */
export function claimDueReward(request: MatchRewardRequest): void {
  const { enabled, owner, matchId } = request
  if (enabled && owner && matchId && !gateOf(request, whoPlays())) claimMatchReward(owner, { ...request, matchId })
}

/** Claims the reward of a finished match and tells how that stands. */
export function useMatchReward(request: MatchRewardRequest): MatchRewardState {
  const latest = useRef(request)
  latest.current = request
  const owner = request.owner ?? ''
  const matchId = request.matchId ?? ''
  const who = useWhoPlays()
  const gate = gateOf(request, who)
  const claimed = useSyncExternalStore(subscribeToMatchClaims, () => readMatchClaim(owner, matchId))
  const isDue = request.enabled && !gate

  useEffect(() => {
    if (isDue) claimDueReward({ ...latest.current, owner, matchId })
  }, [isDue, owner, matchId])

  return gate ?? claimed
}

/** Whether there is anything to show to the player. */
export function hasMatchRewardAmounts(
  state: MatchRewardState,
): state is Extract<MatchRewardState, { kind: 'granted' | 'already' }> {
  if (state.kind !== 'granted' && state.kind !== 'already') return false
  return state.snapshot.coinsAwarded > 0 || state.snapshot.xpAwarded > 0
}
