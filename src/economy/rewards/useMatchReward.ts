import { useEffect, useRef, useSyncExternalStore } from 'react'
import { ownerId, useWhoPlays, type WhoPlays, whoPlays } from '../../accounts/session/whoPlays'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { checkSignedInMatch, type RewardedMatch } from './matchEligibility'
import { claimMatchReward, type MatchClaimState, readMatchClaim, subscribeToMatchClaims } from './matchRewardClaims'

export type MatchRewardState = MatchClaimState | { readonly kind: 'off' | 'unauth' | 'guest' }

export type MatchRewardRequest = RewardedMatch & {
  /** Id of the account that played the match, even if its session is not confirmed yet; `null` for a guest. */
  readonly owner: string | null
  readonly tableTier?: string
  /** True once the match is over. */
  readonly enabled: boolean
}

function gateOf(request: MatchRewardRequest, who: WhoPlays): MatchRewardState | null {
  if (!isFeatureEnabled('economy_phase2')) return { kind: 'off' }
  if (!request.owner) return { kind: 'unauth' }
  if (ownerId(who) !== request.owner) return { kind: 'guest' }
  const answer = checkSignedInMatch(request)
  return answer.eligible ? null : { kind: 'ineligible', reason: answer.reason }
}

/**
 * Claims the reward of a finished match, only once. The claim continues after the page is closed, and waits until its
 * player is signed in.
 */
export function claimDueReward(request: MatchRewardRequest): void {
  const { enabled, owner, matchId } = request
  if (enabled && owner && matchId && !gateOf(request, whoPlays())) claimMatchReward(owner, { ...request, matchId })
}

/** Claims the reward of a finished match, and returns the state of the claim. */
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

/** Whether the player has received any coins or XP. */
export function hasMatchRewardAmounts(
  state: MatchRewardState,
): state is Extract<MatchRewardState, { kind: 'granted' | 'already' }> {
  if (state.kind !== 'granted' && state.kind !== 'already') return false
  return state.snapshot.coinsAwarded > 0 || state.snapshot.xpAwarded > 0
}
