import { checkRewardAuthEligibility, type RewardAuthError } from '../progression/rewardEligibility'

const UNREWARDED_MODES: readonly string[] = ['practice', 'practice_beginner', 'learn_304', 'learn304']
const REWARDED_MATCH_TYPES: readonly string[] = ['completed', 'tournament']
const MATCH_TYPES: readonly string[] = ['completed', 'abandoned', 'no_show', 'invalid_hand', 'tournament']

export type MatchOutcomeCode = 'win' | 'loss' | 'draw'

/** A finished match, as reported by its page. */
export type RewardedMatch = {
  readonly matchId: string | null | undefined
  readonly mode: string
  readonly outcome: MatchOutcomeCode
  readonly matchType: string
  /** Matches without a completed hand earn no reward. */
  readonly handsPlayed: number
}

export type MatchRewardError = RewardAuthError | 'INVALID_INPUT' | 'INELIGIBLE_PROGRESS'

export type MatchEligibility =
  { readonly eligible: true } | { readonly eligible: false; readonly reason: MatchRewardError }

/** Checks whether a reward can be requested for this match. The server makes the final decision. */
function checkMatchRewardEligibility(match: RewardedMatch): MatchEligibility {
  const ineligible = (reason: MatchRewardError) => ({ eligible: false, reason }) as const
  const mode = match.mode.toLowerCase()
  if (!match.matchId?.trim() || !mode) return ineligible('INVALID_INPUT')
  if (!['win', 'loss', 'draw'].includes(match.outcome.toLowerCase())) return ineligible('INVALID_INPUT')
  if (UNREWARDED_MODES.includes(mode)) return ineligible('INELIGIBLE_MODE')
  if (!REWARDED_MATCH_TYPES.includes(match.matchType.toLowerCase())) return ineligible('INELIGIBLE_MATCH_TYPE')
  if (!Number.isFinite(match.handsPlayed) || match.handsPlayed < 1) return ineligible('INELIGIBLE_PROGRESS')
  return { eligible: true }
}

function normalizeMatchType(matchType: string): string | undefined {
  if (matchType === 'incomplete') return 'no_show'
  return MATCH_TYPES.includes(matchType) ? matchType : undefined
}

export function checkSignedInMatch(match: RewardedMatch): MatchEligibility {
  const matchType = normalizeMatchType(match.matchType)
  const auth = checkRewardAuthEligibility({ mode: match.mode, authState: 'signed', matchType })
  return auth.eligible ? checkMatchRewardEligibility(match) : auth
}
