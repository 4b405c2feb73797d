/*
 * Runs the progression operations on records built in memory and checks the amounts and the
 * refusal reasons they return. An operation that succeeds hands back a new record, which a test
 * passes to the next step, often to prove that a second attempt is refused. The date and the coin
 * balance are arguments, so the results do not depend on the clock.
 */
import { expect, test } from 'vitest'
import { findCosmetic } from '../catalogues/cosmetics'
import { DAILY_LOGIN_REWARDS, PREMIUM_PASS_COST_COINS } from '../catalogues/prices'
import { addXp } from './coinsAndXp'
import { equipCosmetic, purchaseCosmetic } from './cosmeticOwnership'
import { claimDailyLoginReward } from './dailyLogin'
import { applyMatchResult } from './matchResult'
import { claimDailyMission } from './missionProgress'
import { defaultProgressionState, type ProgressionState } from './progressionState'
import {
  buildBattlePassTiers,
  claimBattlePassReward,
  currentPassTier,
  passTierProgress,
  unlockPremiumPass,
} from './seasonPass'
import { resolveTableTier, selectTableTier } from './tableTierChoice'
import { earnedTitles } from './useEarnedTitles'

/**
 * The last day of a month, so that the next eligible date has to cross into the following month.
 */
const TODAY = '2025-03-31'
/**
 * Changes replace whole fields of the default record. A nested field such as the season pass must
 * therefore be passed complete.
 */
const record = (changes: Partial<ProgressionState> = {}) => ({ ...defaultProgressionState(TODAY), ...changes })

test('an item is paid once, and can be equipped only if it is owned', () => {
  // Taking the price from the catalogue lets the test try one coin too few and the exact amount,
  // whatever the item costs.
  const price = findCosmetic('back_royal')?.unlockCost ?? 0
  expect(purchaseCosmetic(record({ velmoraCoins: price - 1 }), 'back_royal')).toMatchObject({
    reason: 'insufficient_coins',
  })
  const purchase = purchaseCosmetic(record({ velmoraCoins: price }), 'back_royal')
  // Besides showing the reason of a failure, the throw narrows the result type, so that the new
  // record can be read below.
  if (!purchase.ok) throw new Error(purchase.reason)
  expect(purchase.next).toMatchObject({ velmoraCoins: 0, selectedCardBack: 'back_classic' })
  // The balance is now 0, yet the reason is ownership and not a lack of coins.
  expect(purchaseCosmetic(purchase.next, 'back_royal')).toMatchObject({ reason: 'already_owned' })
  expect(equipCosmetic(purchase.next, 'back_royal')).toMatchObject({ next: { selectedCardBack: 'back_royal' } })
  expect(equipCosmetic(purchase.next, 'frame_gold')).toMatchObject({ reason: 'not_owned' })
  expect(equipCosmetic(purchase.next, 'no_such_item')).toMatchObject({ reason: 'unknown_item' })
})

test('a table tier needs coins, but does not spend them', () => {
  // The balance that counts is the third argument: the record itself holds 0 coins, but the
  // refusal reports 99.
  expect(selectTableTier(record(), 'classic_felt', 99)).toMatchObject({ required: 100, have: 99 })
  expect(selectTableTier(record({ velmoraCoins: 2500 }), 'royal_green', 2500)).toMatchObject({
    next: { velmoraCoins: 2500, selectedTableTier: 'royal_green', ownedTableTiers: ['classic_felt', 'royal_green'] },
  })
})

// One coin below the 2500 of the higher tier falls back to the lowest one. An unknown balance,
// null, keeps the requested tier, and the lowest tier stays usable even with less than the 100
// coins that selecting it requires.
test.each([
  ['royal_green', 2500, 'royal_green'],
  ['royal_green', 2499, 'classic_felt'],
  ['royal_green', null, 'royal_green'],
  ['classic_felt', 99, 'classic_felt'],
] as const)('a match at %s with %s coins uses the tier %s', (requestedTier, balance, tier) => {
  expect(resolveTableTier(requestedTier, balance)).toBe(tier)
})

// The first column is the stored streak. The rows cover a record without claims, the last day of
// the cycle and the wrap back to day 1.
test.each([
  [0, 1],
  [6, 7],
  [7, 1],
])('day %i of the daily login is followed by day %i with its coins', (dailyRewardStreak, day) => {
  const coinsAwarded = DAILY_LOGIN_REWARDS[day - 1]
  const claim = claimDailyLoginReward(record({ dailyRewardStreak }), TODAY)
  if (!claim.ok) throw new Error(claim.reason)
  expect(claim).toMatchObject({ day, coinsAwarded, next: { velmoraCoins: coinsAwarded, dailyRewardStreak: day } })
  expect(claimDailyLoginReward(claim.next, TODAY)).toMatchObject({ ok: false, nextEligibleDateIso: '2025-04-01' })
})

test('daily missions pay once, and not after midnight', () => {
  const stateAfterMatch = applyMatchResult(record(), 'loss', TODAY, undefined, 3).next
  expect(stateAfterMatch.completedHands).toBe(3)
  expect(claimDailyMission(stateAfterMatch, 'win_one_match', TODAY)).toMatchObject({ reason: 'not_complete' })
  const claim = claimDailyMission(stateAfterMatch, 'play_three_hands', TODAY)
  if (!claim.ok) throw new Error(claim.reason)
  // The lost match gives 80 coins and 50 XP, and the mission adds 100 coins and 75 XP. The season
  // XP stays at 50, because mission XP does not count for the pass.
  expect(claim.next).toMatchObject({ velmoraCoins: 180, xp: 125, battlePassState: { seasonXp: 50 } })
  expect(claimDailyMission(claim.next, 'play_three_hands', TODAY)).toMatchObject({ reason: 'already_claimed' })
  // The record still lists the claim of the day before, but its counters have another date, so the
  // mission counts as not complete instead of already claimed.
  expect(claimDailyMission(claim.next, 'play_three_hands', '2025-04-01')).toMatchObject({ reason: 'not_complete' })
  expect(applyMatchResult(claim.next, 'win', '2025-04-01').next).toMatchObject({
    dailyMissionProgress: { dateIso: '2025-04-01', completedMatches: 1, wonMatches: 1, playedHands: 0 },
    claimedDailyMissions: [],
  })
})

test('applies a lost first match', () => {
  expect(applyMatchResult(record(), 'loss', TODAY)).toMatchObject({
    totalCoinsAwarded: 80,
    totalXpAwarded: 50,
    leveledUp: false,
    next: { velmoraCoins: 80, xp: 50, completedMatches: 1, wonMatches: 0 },
  })
})

test('a win that reaches level 10 grants its coins and its item, the item only once', () => {
  // With 4400 XP the record is at level 9, and the 150 XP of a win lift it to level 10. XP added
  // this way does not reach the season pass, which is why the pass holds only 150 afterwards.
  const before = addXp(record({ selectedTableTier: 'royal_green' }), 4400)
  const result = applyMatchResult(before, 'win', TODAY)
  expect(result).toMatchObject({
    previousLevel: 9,
    newLevel: 10,
    tierAwardCoins: 350,
    totalCoinsAwarded: 2650,
    levelUpUnlockedCosmetics: ['back_crimson_lacquer'],
    levelUpMilestoneLabel: 'Crimson Initiate',
  })
  expect(result.next).toMatchObject({ velmoraCoins: 2650, battlePassState: { seasonXp: 150 } })
  expect(result.next.ownedCardBacks).toContain('back_crimson_lacquer')
  // Same starting point, but the item is already owned. The coins of the level are still paid, and
  // only the list of newly unlocked items becomes empty. Of the 2650 coins above, 2150 are for the
  // level, 350 for the table tier and 150 for finishing and winning.
  const owner = { ...before, ownedCardBacks: result.next.ownedCardBacks }
  expect(applyMatchResult(owner, 'win', TODAY)).toMatchObject({ levelUpBonusCoins: 2150, levelUpUnlockedCosmetics: [] })
})

const tiers = buildBattlePassTiers('s1')
const season = (seasonXp: number, premiumUnlocked = false) =>
  record({ battlePassState: { ...record().battlePassState, seasonXp, premiumUnlocked } })

test('the season pass pays the rewards of its tracks', () => {
  // The computed key picks the reward of the requested track. Rewards of another kind add 0 to the
  // sum.
  const total = (track: 'freeReward' | 'premiumReward', kind: 'coins' | 'xp') =>
    tiers.reduce((sum, { [track]: reward }) => sum + (reward.kind === kind ? reward.amount : 0), 0)
  expect([total('freeReward', 'xp'), total('freeReward', 'coins')]).toEqual([4000, 1250])
  expect([total('premiumReward', 'xp'), total('premiumReward', 'coins')]).toEqual([4000, 8000])
  // The list starts at index 0, so index 49 is tier 50.
  expect(tiers[49].premiumReward).toEqual({ kind: 'title_flair', flair: 'Season s1 Pass Master' })
})

test('titles of the season and of milestone levels are kept', () => {
  // Tier 50 needs 50 × 750 = 37,500 season XP, and its title is on the premium track, so both must
  // be set.
  const claimResult = claimBattlePassReward(season(37_500, true), tiers, 50, 'premium')
  if (!claimResult.ok) throw new Error(claimResult.reason)
  expect(earnedTitles(claimResult.next)).toEqual(['Season 1 Pass Master'])
  expect(earnedTitles({ ...claimResult.next, level: 60 })).toEqual(['Season 1 Pass Master', 'Royal Adept'])
  // The claimed pass moves to the past seasons of an otherwise new record, which shows that the
  // title outlives its season.
  const nextSeason = record({ pastSeasons: [claimResult.next.battlePassState] })
  expect(earnedTitles(nextSeason)).toEqual(['Season 1 Pass Master'])
  expect(earnedTitles(record({ level: 49 }))).toEqual([])
})

// At 1000 XP, 750 are used up by tier 1 and 250 count towards tier 2. After the last tier there is
// no next one, so the needed amount is 0 and the earned amount is the whole season XP.
test.each([
  [749, 0, { earned: 749, needed: 750, nextTier: 1 }],
  [1000, 1, { earned: 250, needed: 750, nextTier: 2 }],
  [37500, 50, { earned: 37500, needed: 0, nextTier: null }],
])('%i season XP give tier %i', (seasonXp, tier, progress) => {
  const pass = season(seasonXp).battlePassState
  expect([currentPassTier(pass, tiers), passTierProgress(pass, tiers)]).toEqual([tier, progress])
})

test('a tier can be claimed once per track, if it is reached and unlocked', () => {
  expect(claimBattlePassReward(season(749), tiers, 1, 'free')).toMatchObject({ reason: 'tier_not_unlocked' })
  // The tier is reached with exactly 750 XP, so only the locked track can be the reason here.
  expect(claimBattlePassReward(season(750), tiers, 1, 'premium')).toMatchObject({ reason: 'premium_locked' })
  expect(claimBattlePassReward(season(99999), tiers, 51, 'free')).toMatchObject({ reason: 'no_reward_at_tier' })
  const claim = claimBattlePassReward(season(7500, true), tiers, 10, 'premium')
  if (!claim.ok) throw new Error(claim.reason)
  expect(claim.unlockedCosmeticId).toBe('bp_s1_premium_skin_10')
  expect(claim.next.ownedTableSkins).toContain('bp_s1_premium_skin_10')
  expect(claimBattlePassReward(claim.next, tiers, 10, 'premium')).toMatchObject({ reason: 'already_claimed' })
  // Claims are kept per track: the premium claim of tier 10 leaves the free reward of the same
  // tier open.
  expect(claimBattlePassReward(claim.next, tiers, 10, 'free')).toMatchObject({ ok: true })
})

test('the premium track is paid only once', () => {
  expect(unlockPremiumPass(record({ velmoraCoins: PREMIUM_PASS_COST_COINS - 1 }))).toMatchObject({
    reason: 'insufficient_coins',
  })
  const purchase = unlockPremiumPass(record({ velmoraCoins: PREMIUM_PASS_COST_COINS }))
  expect(purchase).toMatchObject({ next: { velmoraCoins: 0, battlePassState: { premiumUnlocked: true } } })
  // The first purchase used up all coins, so this also shows that an unlocked track is reported
  // ahead of an insufficient balance.
  if (purchase.ok) expect(unlockPremiumPass(purchase.next)).toMatchObject({ reason: 'already_unlocked' })
})
