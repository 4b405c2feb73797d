import { useEffect, useRef, useSyncExternalStore } from 'react'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { checkSignedInMatch, type RewardedMatch } from './matchEligibility'
import { claimMatchReward, type MatchClaimState, readMatchClaim, subscribeToMatchClaims } from './matchRewardClaims'

export type MatchRewardState = MatchClaimState | { readonly kind: 'off' | 'unauth' | 'guest' }

export type MatchRewardRequest = RewardedMatch & {
  readonly isSignedIn: boolean
  readonly authUserId: string | null | undefined
  readonly tableTier?: string
  /** The match is over. */
  readonly enabled: boolean
}

function gateOf(request: MatchRewardRequest): MatchRewardState | null {
  if (!isFeatureEnabled('economy_phase2')) return { kind: 'off' }
  if (!request.authUserId) return { kind: 'unauth' }
  if (!request.isSignedIn) return { kind: 'guest' }
  const answer = checkSignedInMatch(request)
  return answer.eligible ? null : { kind: 'ineligible', reason: answer.reason }
}

/** Claims the reward of a finished match, once. The claim goes on without the page. */
export function claimDueReward(request: MatchRewardRequest): void {
  const { enabled, authUserId, matchId } = request
  if (enabled && authUserId && matchId && !gateOf(request)) claimMatchReward(authUserId, { ...request, matchId })
}

/** Claims the reward of a finished match and tells how that stands. */
export function useMatchReward(request: MatchRewardRequest): MatchRewardState {
  const latest = useRef(request)
  latest.current = request
  const userId = request.authUserId ?? ''
  const matchId = request.matchId ?? ''
  const gate = gateOf(request)
  const claimed = useSyncExternalStore(subscribeToMatchClaims, () => readMatchClaim(userId, matchId))
  const isDue = request.enabled && !gate

  useEffect(() => {
    if (isDue) claimDueReward({ ...latest.current, authUserId: userId, matchId })
  }, [isDue, userId, matchId])

  return gate ?? claimed
}

/** Whether a match has raised the account's figures. A guest's match has no account to ask. */
export function useIsMatchPaid(match: { readonly userId: string | null; readonly matchId: string } | null): boolean {
  const { userId, matchId } = match ?? { userId: null, matchId: '' }
  const { kind } = useSyncExternalStore(subscribeToMatchClaims, () => readMatchClaim(userId ?? '', matchId))
  return !userId || kind === 'granted' || kind === 'already'
}

/** Whether there is anything to show to the player. */
export function hasMatchRewardAmounts(
  state: MatchRewardState,
): state is Extract<MatchRewardState, { kind: 'granted' | 'already' }> {
  if (state.kind !== 'granted' && state.kind !== 'already') return false
  return state.snapshot.coinsAwarded > 0 || state.snapshot.xpAwarded > 0
}
