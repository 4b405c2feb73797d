import * as v from 'valibot'
import { currentIdentity, ownerId } from '../../accounts/session/playerIdentity'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { createLocalRecord } from '../../shell/storage/localRecord'
import type { TableTierId } from '../catalogues/tableTiers'
import { submitPendingClaims } from '../rewards/matchRewardClaims'
import { storeXpClaim } from '../rewards/progressXpClaims'
import { addVelmoraCoins, addXp } from './coinsAndXp'
import { equipCosmetic, grantCosmetic, purchaseCosmetic } from './cosmeticOwnership'
import { claimDailyLoginReward } from './dailyLogin'
import { localDateIso } from './localDates'
import { applyMatchResult, type MatchOutcome, type MatchResultBreakdown } from './matchResult'
import { claimDailyMission, recordHands } from './missionProgress'
import { postponeLevelUp } from './paidLevels'
import { loadProgressionState, resetProgression, saveProgressionState } from './progressionRecord'
import type { ProgressionState } from './progressionState'
import { checkRewardAuthEligibility, modeEarnsRewards, type RewardAuthState } from './rewardEligibility'
import { type BattlePassTier, type BattlePassTrack, claimBattlePassReward, unlockPremiumPass } from './seasonPass'
import { selectTableTier } from './tableTierChoice'

export type MatchEndOptions = {
  readonly mode?: string
  readonly authState?: RewardAuthState
  readonly matchType?: string
  /** Table tier of the match, by default the selected one. With `null`, no tier adds coins to the reward. */
  readonly tierIdOverride?: TableTierId | null
  /** Id that prevents the same match from being applied twice. */
  readonly matchId?: string
  readonly handsPlayed?: number
  readonly onResult?: (result: MatchResultBreakdown) => void
}

export type ProgressionBundle = {
  readonly coins?: number
  readonly xp?: number
  readonly items?: readonly string[]
}

/**
 * Ids of the matches that were already added to the player's progress. They are stored, because a finished private
 * table can be opened again.
 */
const appliedMatches = createLocalRecord<readonly string[]>({
  key: 'velmora304.progression.appliedMatches.v1',
  schema: v.array(v.string()),
  initial: () => [],
})
const MAX_APPLIED_MATCHES = 40

/** How many hands of each match were already counted. */
const countedHands = createLocalRecord<readonly { readonly matchId: string; readonly hands: number }[]>({
  key: 'velmora304.progression.countedHands.v1',
  schema: v.array(v.object({ matchId: v.string(), hands: v.number() })),
  initial: () => [],
})

/** Returns how many of the played hands were not yet counted. From then on, they are. */
function takeNewHands(matchId: string | undefined, handsPlayed = 0): number {
  if (!matchId) return handsPlayed
  const counted = countedHands.read().find((match) => match.matchId === matchId)?.hands ?? 0
  if (handsPlayed <= counted) return 0
  countedHands.update((matches) => {
    const others = matches.filter((match) => match.matchId !== matchId)
    return [...others, { matchId, hands: handsPlayed }].slice(-MAX_APPLIED_MATCHES)
  })
  return handsPlayed - counted
}

type OperationResult = { readonly ok: true; readonly next: ProgressionState } | { readonly ok: false }

/** Applies an operation to the latest stored record, which includes changes from other tabs. */
function apply<Result extends OperationResult>(operation: (state: ProgressionState) => Result): Result {
  const result = operation(loadProgressionState())
  if (result.ok) saveProgressionState(result.next)
  return result
}

function countsForProgress({ mode, authState, matchType }: MatchEndOptions): boolean {
  if (authState === undefined && matchType === undefined) return modeEarnsRewards(mode)
  return checkRewardAuthEligibility({ mode, authState: authState ?? 'unknown', matchType }).eligible
}

/** Counts the finished hands of a running match, so that the mission does not have to wait for the end of the match. */
function countHands(match: MatchEndOptions): void {
  if (!countsForProgress(match)) return
  const hands = takeNewHands(match.matchId, match.handsPlayed)
  if (hands > 0) saveProgressionState(recordHands(loadProgressionState(), localDateIso(), hands))
}

/**
 * Applies a finished match. If the account is paid for it, the coins of the match and of a new level are added once the
 * backend has paid.
 */
function applyMatchEnd(outcome: MatchOutcome, options: MatchEndOptions = {}): void {
  if (!countsForProgress(options)) return
  const { authState, matchId } = options
  const isPaidLater = authState === 'signed' && matchId !== undefined && isFeatureEnabled('economy_phase2')
  if (matchId) {
    if (appliedMatches.read().includes(matchId)) return
    appliedMatches.update((ids) => [...ids, matchId].slice(-MAX_APPLIED_MATCHES))
  }
  if (isPaidLater) postponeLevelUp(matchId)
  const result = applyMatchResult(
    loadProgressionState(),
    outcome,
    localDateIso(),
    options.tierIdOverride,
    takeNewHands(matchId, options.handsPlayed),
    isPaidLater,
  )
  saveProgressionState(result.next)
  options.onResult?.(result)
}

function grantBundle({ coins = 0, xp = 0, items = [] }: ProgressionBundle): { readonly unlocked: readonly string[] } {
  let next = addXp(addVelmoraCoins(loadProgressionState(), coins), xp)
  const unlocked: string[] = []
  for (const id of items) {
    const grantResult = grantCosmetic(next, id)
    if (!grantResult.ok) continue
    next = grantResult.next
    unlocked.push(id)
  }
  saveProgressionState(next)
  return { unlocked }
}

function selectTier(tierId: TableTierId, balance: number) {
  const selection = apply((state) => selectTableTier(state, tierId, balance))
  return selection.ok
    ? ({ ok: true } as const)
    : { ok: false as const, required: selection.required, have: selection.have }
}

/** Claims XP from the server, which manages an account's XP. Guests have XP only on their device. */
function claimXp(claim: string): void {
  const owner = ownerId(currentIdentity())
  if (!owner) return
  storeXpClaim(claim)
  void submitPendingClaims(owner)
}

function claimMission(missionId: string): void {
  const today = localDateIso()
  const claimResult = apply((state) => claimDailyMission(state, missionId, today))
  if (claimResult.ok) claimXp(`mission/${today}/${missionId}`)
}

function claimBattlePassTier(tier: number, track: BattlePassTrack, tiers: readonly BattlePassTier[]) {
  const claimResult = apply((state) => claimBattlePassReward(state, tiers, tier, track))
  if (claimResult.ok && claimResult.xpAwarded > 0)
    claimXp(`season/${claimResult.next.battlePassState.seasonId}/${track}/${tier}`)
  return claimResult
}

/** All actions that change the player's progress. They also work outside React components. */
export const progressionActions = {
  /** Saves the current record again, which adds missing fields and notifies all components. */
  refresh: () => void saveProgressionState(loadProgressionState()),
  claimDaily: () => void apply((state) => claimDailyLoginReward(state, localDateIso())),
  claimMission,
  unlockItem: (id: string): boolean => apply((state) => purchaseCosmetic(state, id)).ok,
  selectItem: (id: string): boolean => apply((state) => equipCosmetic(state, id)).ok,
  selectTier,
  countHands,
  applyMatchEnd,
  grantBundle,
  claimBattlePassTier,
  unlockBattlePassPremiumTrack: () => apply(unlockPremiumPass),
  reset: () => void resetProgression(),
} as const
