import * as v from 'valibot'
import { levelFromXp } from '../../accounts/career/levels'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { stageLevelUpEnvelope } from '../levelUp/levelUpEnvelope'
import { applyLevelUp, type MatchOutcome } from './matchResult'
import { loadProgressionState, saveProgressionState } from './progressionRecord'

/** Ids of the matches whose reward the account has not received yet. */
const unpaidMatches = createLocalRecord<readonly string[]>({
  key: 'velmora304.progression.unpaidMatches.v1',
  schema: v.array(v.string()),
  initial: () => [],
})
const MAX_UNPAID_MATCHES = 500

/**
 * Delays the rewards of a new level until the backend has paid the reward of the match, because the backend determines
 * an account's level.
 */
export function postponeLevelUp(matchId: string): void {
  unpaidMatches.update((ids) => [...ids, matchId].slice(-MAX_UNPAID_MATCHES))
}

type XpPayment = { readonly xpAwarded: number; readonly xpTotal: number }

/**
 * Grants the rewards of a new level after the backend has paid the reward of a match. Repeated calls for the same match
 * have no effect.
 */
export function grantPostponedLevelUp(matchId: string, outcome: MatchOutcome, { xpAwarded, xpTotal }: XpPayment): void {
  if (!unpaidMatches.read().includes(matchId)) return
  unpaidMatches.update((ids) => ids.filter((id) => id !== matchId))
  const [previousLevel, newLevel] = [levelFromXp(xpTotal - xpAwarded), levelFromXp(xpTotal)]
  if (newLevel <= previousLevel) return
  const { next, ...levelUp } = applyLevelUp(loadProgressionState(), previousLevel, newLevel)
  saveProgressionState(next)
  stageLevelUpEnvelope({ ...levelUp, outcome })
}
