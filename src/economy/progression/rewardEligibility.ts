/**
 * Decides whether a match can earn rewards, from its mode, the player's sign-in state and how the
 * match ended. The full check begins with the check of the mode, which can also be used alone, and
 * stops at the first obstacle.
 */
const UNREWARDED_MODES: readonly string[] = ['practice', 'practice_beginner', 'learn_304']
const UNREWARDED_MATCH_TYPES: readonly string[] = ['abandoned', 'no_show']

export type RewardAuthState = 'signed' | 'guest' | 'unknown'

export type RewardAuthError = 'INELIGIBLE_MODE' | 'UNAUTHENTICATED' | 'GUEST_NOT_DURABLE' | 'INELIGIBLE_MATCH_TYPE'

export type RewardAuthEligibility =
  { readonly eligible: true } | { readonly eligible: false; readonly reason: RewardAuthError }

export function modeEarnsRewards(mode?: string | null): boolean {
  return !mode || !UNREWARDED_MODES.includes(mode.toLowerCase())
}

/** Checks whether a match of this player can earn rewards at all. */
export function checkRewardAuthEligibility(match: {
  readonly mode?: string | null
  readonly authState: RewardAuthState
  readonly matchType?: string | null
}): RewardAuthEligibility {
  const ineligible = (reason: RewardAuthError) => ({ eligible: false, reason }) as const
  // The order decides which reason is reported: a guest in practice gets `INELIGIBLE_MODE`, not
  // `GUEST_NOT_DURABLE`.
  if (!modeEarnsRewards(match.mode)) return ineligible('INELIGIBLE_MODE')
  if (match.authState === 'unknown') return ineligible('UNAUTHENTICATED')
  if (match.authState === 'guest') return ineligible('GUEST_NOT_DURABLE')
  // A missing match type passes. Unlike the mode, the type is compared with its exact case.
  if (match.matchType && UNREWARDED_MATCH_TYPES.includes(match.matchType)) return ineligible('INELIGIBLE_MATCH_TYPE')
  return { eligible: true }
}
