/*
 * Checks how stored progression values are repaired, and covers the helpers for levels, local
 * dates and reward modes. The repair cases compare with one default record built for a fixed date,
 * so the current day does not affect them. Each case names just the fields that should differ from
 * that default, and all the others must come out unchanged.
 */
import { expect, test } from 'vitest'
import { levelFromXp, levelLabel, levelProgress } from '../../accounts/career/levels'
import { localDateIso, nextDateIso } from './localDates'
import { defaultProgressionState, normalizeProgressionState } from './progressionState'
import { modeEarnsRewards } from './rewardEligibility'

const initialState = defaultProgressionState('2025-03-31')
const CURRENT_SEASON = initialState.battlePassState
/**
 * This id differs from the current season's, so the repair must move such a season to
 * `pastSeasons`.
 */
const NEXT_SEASON = { ...CURRENT_SEASON, seasonId: 's2' }
const GIVEN_BACKS = ['back_classic', 'back_emerald', 'back_onyx_platinum']

test('creates a new record with default values', () => {
  expect(initialState).toMatchObject({
    velmoraCoins: 0,
    level: 1,
    rating: 1000,
    lastDailyRewardClaimDate: null,
    ownedCardBacks: GIVEN_BACKS,
    selectedTableTier: 'classic_felt',
    dailyMissionProgress: { dateIso: '2025-03-31', completedMatches: 0, wonMatches: 0, playedHands: 0 },
    battlePassState: { seasonId: 's1', seasonXp: 0, premiumUnlocked: false },
  })
  // `null`, 7 and 'text' fail the object schema as a whole, so an empty object is parsed in their
  // place and each field takes its fallback.
  for (const stored of [null, 7, 'text', [], {}])
    expect(normalizeProgressionState(stored, '2025-03-31')).toEqual(initialState)
})

// In the season pass case, '7' and 0 are dropped, 3.9 is rounded down to 3 and the second 5 is
// removed, which leaves [3, 5, 12]. One entry that is not a string rejects a whole list of items,
// so the selected item is no longer owned either.
test.each([
  ['the level follows the XP', { xp: 1499.5, level: 9 }, { xp: 1499.5, level: 3 }],
  ['a streak is limited to seven days', { dailyRewardStreak: 9.7 }, { dailyRewardStreak: 7 }],
  ['invalid amounts', { velmoraCoins: -2, xp: 'many', wonMatches: 4 }, { velmoraCoins: 0, xp: 0, wonMatches: 4 }],
  [
    'duplicate card backs, with the default ones appended',
    { ownedCardBacks: ['back_royal', 'back_royal', 'back_classic'], selectedCardBack: 'back_royal' },
    {
      ownedCardBacks: ['back_royal', 'back_classic', 'back_emerald', 'back_onyx_platinum'],
      selectedCardBack: 'back_royal',
    },
  ],
  [
    'an invalid list also resets the selected item',
    { ownedCardBacks: ['back_royal', 5], selectedCardBack: 'back_royal' },
    { ownedCardBacks: GIVEN_BACKS, selectedCardBack: 'back_classic' },
  ],
  ['a selected item that is not owned', { selectedCardBack: 'back_emerald' }, { selectedCardBack: 'back_classic' }],
  [
    'a selected tier that was never played',
    { selectedTableTier: 'royal_green' },
    { selectedTableTier: 'classic_felt' },
  ],
  [
    'a selected tier that was played before',
    { selectedTableTier: 'royal_green', ownedTableTiers: ['royal_green'] },
    { selectedTableTier: 'royal_green', ownedTableTiers: ['royal_green', 'classic_felt'] },
  ],
  [
    'a season that has ended, whose claims are kept',
    { battlePassState: { seasonId: 's0', seasonXp: 9000, premiumUnlocked: true, premiumClaimedTiers: [50] } },
    {
      pastSeasons: [
        { seasonId: 's0', seasonXp: 9000, premiumUnlocked: true, freeClaimedTiers: [], premiumClaimedTiers: [50] },
      ],
    },
  ],
  [
    'a season that a newer version in another tab has begun',
    { battlePassState: { ...NEXT_SEASON, seasonXp: 40 }, pastSeasons: [{ ...CURRENT_SEASON, seasonXp: 9000 }] },
    {
      battlePassState: { ...CURRENT_SEASON, seasonXp: 9000 },
      pastSeasons: [{ ...NEXT_SEASON, seasonXp: 40 }],
    },
  ],
  [
    'the season pass',
    { battlePassState: { freeClaimedTiers: [5, '7', 3.9, 0, 5, 12], premiumUnlocked: 'true', seasonXp: 80 } },
    {
      battlePassState: {
        seasonId: 's1',
        seasonXp: 80,
        premiumUnlocked: false,
        freeClaimedTiers: [3, 5, 12],
        premiumClaimedTiers: [],
      },
    },
  ],
])('repairs each invalid field of a stored record: %s', (_, stored, expected) => {
  // The spread is shallow: a case that changes `battlePassState` has to give all its fields.
  expect(normalizeProgressionState(stored, '2025-03-31')).toEqual({ ...initialState, ...expected })
})

test('computes level and progress from the XP', () => {
  // A level takes 500 XP, so 499 is still level 1. Negative and NaN amounts also give level 1.
  expect([499, 500, -1, Number.NaN].map(levelFromXp)).toEqual([1, 2, 1, 1])
  expect([levelLabel(0), levelLabel(7.8, 'full')]).toEqual(['Lv. 1', 'Level 7'])
  // 1234 lies between 1000 and 1500, so 234 of 500 XP are earned: 0.468, rounded to 47 percent.
  expect(levelProgress(1234)).toEqual({
    level: 3,
    currentLevelXp: 1000,
    nextLevelXp: 1500,
    xpInLevel: 234,
    xpToNext: 266,
    progress01: 0.468,
    progressPercent: 47,
  })
})

test('formats local dates and finds the next one', () => {
  // Months count from 0 here. One minute before midnight must still give the local day, which a
  // conversion to UTC could change.
  expect(localDateIso(new Date(2025, 0, 5, 23, 59))).toBe('2025-01-05')
  // 2024 is a leap year. A date without leading zeros is returned unchanged.
  expect(['2025-12-31', '2024-02-28', '2025-1-5'].map(nextDateIso)).toEqual(['2026-01-01', '2024-02-29', '2025-1-5'])
})

test('only some match modes earn rewards', () => {
  // A missing mode earns rewards. Case is ignored but the spelling must match, so 'learn304' is
  // not the listed 'learn_304'.
  expect([undefined, 'quick', 'learn304', 'Practice', 'LEARN_304'].map(modeEarnsRewards)).toEqual([
    true,
    true,
    true,
    false,
    false,
  ])
})
