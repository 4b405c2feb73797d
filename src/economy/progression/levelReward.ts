import * as v from 'valibot'
import { levelFromXp } from '../../accounts/career/levels'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { stageLevelUp } from '../levelUp/levelUpEnvelope'
import { applyLevelUp, type MatchOutcome } from './matchResult'
import { loadProgressionState, saveProgressionState } from './progressionRecord'

/** Matches that count on this device, and that the player's account has not been paid for yet. */
const unpaidMatches = createLocalRecord<readonly string[]>({
  key: 'velmora304.progression.unpaidMatches.v1',
  schema: v.array(v.string()),
  initial: () => [],
})
const MOST_UNPAID = 40

/** The level of an account is the backend's word: what a new one brings comes with the payment of the match. */
export function awaitLevel(matchId: string): void {
  unpaidMatches.update((ids) => [...ids, matchId].slice(-MOST_UNPAID))
}

type Payment = { readonly xpAwarded: number; readonly xpTotal: number }

/** The account is paid for a match. What comes with it comes once, however often that is told. */
export function payLevel(matchId: string, outcome: MatchOutcome, { xpAwarded, xpTotal }: Payment): void {
  if (!unpaidMatches.read().includes(matchId)) return
  unpaidMatches.update((ids) => ids.filter((id) => id !== matchId))
  const [previousLevel, newLevel] = [levelFromXp(xpTotal - xpAwarded), levelFromXp(xpTotal)]
  if (newLevel <= previousLevel) return
  const { next, ...levelUp } = applyLevelUp(loadProgressionState(), previousLevel, newLevel)
  saveProgressionState(next)
  stageLevelUp({ ...levelUp, outcome })
}
