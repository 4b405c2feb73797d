const UNREWARDED_MODES: readonly string[] = ['practice', 'practice_beginner', 'learn_304']
const UNREWARDED_MATCH_TYPES: readonly string[] = ['abandoned', 'no_show']

export type RewardAuthState = 'signed' | 'guest' | 'unknown'

export type RewardAuthRefusal = 'INELIGIBLE_MODE' | 'UNAUTHENTICATED' | 'GUEST_NOT_DURABLE' | 'INELIGIBLE_MATCH_TYPE'

export type RewardAuthEligibility =
  { readonly eligible: true } | { readonly eligible: false; readonly reason: RewardAuthRefusal }

export function modeEarnsRewards(mode?: string | null): boolean {
  return !mode || !UNREWARDED_MODES.includes(mode.toLowerCase())
}

/** Checks whether a match of this player can earn rewards at all. */
export function checkRewardAuthEligibility(match: {
  readonly mode?: string | null
  readonly authState: RewardAuthState
  readonly matchType?: string | null
}): RewardAuthEligibility {
  const refuse = (reason: RewardAuthRefusal) => ({ eligible: false, reason }) as const
  if (!modeEarnsRewards(match.mode)) return refuse('INELIGIBLE_MODE')
  if (match.authState === 'unknown') return refuse('UNAUTHENTICATED')
  if (match.authState === 'guest') return refuse('GUEST_NOT_DURABLE')
  if (match.matchType && UNREWARDED_MATCH_TYPES.includes(match.matchType)) return refuse('INELIGIBLE_MATCH_TYPE')
  return { eligible: true }
}
