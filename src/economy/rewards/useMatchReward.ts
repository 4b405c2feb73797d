import { useEffect, useRef, useSyncExternalStore } from 'react'
import { currentIdentity, ownerId, type PlayerIdentity, useIdentity } from '../../accounts/session/playerIdentity'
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

function claimObstacle(request: MatchRewardRequest, identity: PlayerIdentity): MatchRewardState | null {
  if (!isFeatureEnabled('economy_phase2')) return { kind: 'off' }
  if (!request.owner) return { kind: 'unauth' }
  if (ownerId(identity) !== request.owner) return { kind: 'guest' }
  const result = checkSignedInMatch(request)
  return result.eligible ? null : { kind: 'ineligible', reason: result.reason }
}

/**
 * Claims the reward of a finished match, only once. The claim is stored, so that it can be completed on a later visit
 * of the same player.
 */
export function claimFinishedMatchReward(request: MatchRewardRequest): void {
  const { enabled, owner, matchId } = request
  if (enabled && owner && matchId && !claimObstacle(request, currentIdentity()))
    claimMatchReward(owner, { ...request, matchId })
}

/** Claims the reward of a finished match, and returns the state of the claim. */
export function useMatchReward(request: MatchRewardRequest): MatchRewardState {
  const latest = useRef(request)
  latest.current = request
  const owner = request.owner ?? ''
  const matchId = request.matchId ?? ''
  const identity = useIdentity()
  const blocked = claimObstacle(request, identity)
  const claimState = useSyncExternalStore(subscribeToMatchClaims, () => readMatchClaim(owner, matchId))
  const isDue = request.enabled && !blocked

  useEffect(() => {
    if (isDue) claimFinishedMatchReward({ ...latest.current, owner, matchId })
  }, [isDue, owner, matchId])

  return blocked ?? claimState
}

/** Whether the player has received any coins or XP. */
export function hasMatchRewardAmounts(
  state: MatchRewardState,
): state is Extract<MatchRewardState, { kind: 'granted' | 'already' }> {
  if (state.kind !== 'granted' && state.kind !== 'already') return false
  return state.snapshot.coinsAwarded > 0 || state.snapshot.xpAwarded > 0
}
