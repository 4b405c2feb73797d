// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { equipCardBackLocally, isCardBackOwned, readActiveCardBackId } from '../../cardart/cardBackStore'
import { findCosmetic } from '../catalogues/cosmetics'
import { DAILY_LOGIN_REWARDS, MATCH_COMPLETION_REWARD, MATCH_WIN_BONUS } from '../catalogues/prices'
import { mergeClaims } from './claimsFromOtherDevices'
import { syncCardBacksKeepingGrants } from './grantedCardBacks'
import { progressionActions } from './progressionActions'
import { loadProgressionState, saveProgressionState } from './progressionRecord'
import { buildBattlePassTiers } from './seasonPass'
import { useLocalProgression } from './useLocalProgression'
import { applyWallet } from './walletCoinSync'

const [FIRST_DAY, SECOND_DAY] = DAILY_LOGIN_REWARDS
const LOSS_XP = MATCH_COMPLETION_REWARD.xp
/**
 * A win pays the reward for completing the match and the bonus on top.
 */
const WIN_XP = LOSS_XP + MATCH_WIN_BONUS.xp
const KEY = 'velmora304.progression.v1'
/**
 * Reads the stored text directly, past any copy in memory, so tests can tell what was really
 * written.
 */
const storedRecord = () => JSON.parse(localStorage.getItem(KEY) ?? 'null')

// Several tests use the same match id, which would not count again if storage were kept.
beforeEach(() => localStorage.clear())
// Runs after failed tests too, so a replaced storage or a fake clock cannot affect the next test.
afterEach(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

// The second and the last case both lack a sign-in state. Only the last one gives a match type,
// and it earns nothing.
test.each([
  ['a signed-in player', { mode: 'quick', authState: 'signed', matchType: 'completed' }, WIN_XP],
  ['a page without a sign-in state', { mode: 'quick' }, WIN_XP],
  ['practice', { mode: 'practice' }, 0],
  ['a guest', { mode: 'quick', authState: 'guest', matchType: 'completed' }, 0],
  ['a match left early', { mode: 'quick', authState: 'signed', matchType: 'abandoned' }, 0],
  ['a player whose identity is unknown', { mode: 'quick', matchType: 'completed' }, 0],
] as const)('XP for a win: %s', (_, options, xp) => {
  const onResult = vi.fn()
  progressionActions.applyMatchEnd('win', { ...options, onResult })
  expect(loadProgressionState().xp).toBe(xp)
  // The callback runs only when the match was rewarded.
  expect(onResult).toHaveBeenCalledTimes(xp ? 1 : 0)
})

test('a match counts only once, even if it is reported several times', () => {
  // The hands are not added up either: three reports of 2 hands still give 2.
  for (let i = 0; i < 3; i++) progressionActions.applyMatchEnd('win', { matchId: 'the evening match', handsPlayed: 2 })
  expect(loadProgressionState()).toMatchObject({ xp: WIN_XP, completedMatches: 1, completedHands: 2 })
})

test('each hand counts as soon as it is over, and not again at the end of the match', () => {
  const match = { mode: 'quick', authState: 'signed', matchType: 'completed', matchId: 'the evening match' } as const
  const countedHands = () => loadProgressionState().dailyMissionProgress.playedHands
  // The guest's hand must not be remembered for this match id either, or the signed-in counts
  // below would end at 2.
  progressionActions.countHands({ ...match, authState: 'guest', handsPlayed: 1 })
  expect(countedHands()).toBe(0)
  // `handsPlayed` is the total of the match so far, so these calls add 1, 1, 0 and 1.
  for (const handsPlayed of [1, 2, 2, 3]) progressionActions.countHands({ ...match, handsPlayed })
  expect(countedHands()).toBe(3)
  // Three of the 4 hands are already counted, so the end of the match adds one. The late report
  // after it adds none.
  progressionActions.applyMatchEnd('win', { ...match, handsPlayed: 4 })
  progressionActions.countHands({ ...match, handsPlayed: 4 })
  expect(loadProgressionState()).toMatchObject({ completedHands: 4, dailyMissionProgress: { playedHands: 4 } })
})

test('a private match counts for missions and season, and still only once after a reload', async () => {
  const match = { mode: 'private', authState: 'signed', matchType: 'completed', matchId: 'ROOM01' } as const
  progressionActions.applyMatchEnd('win', { ...match, handsPlayed: 9, tierIdOverride: null })
  // The next import creates new modules without any memory of the match, so only what is in
  // storage can prevent a second count.
  vi.resetModules()
  const afterReload = (await import('./progressionActions')).progressionActions
  afterReload.applyMatchEnd('win', { ...match, handsPlayed: 9, tierIdOverride: null })
  expect(loadProgressionState()).toMatchObject({
    xp: WIN_XP,
    dailyMissionProgress: { completedMatches: 1, wonMatches: 1, playedHands: 9 },
    battlePassState: { seasonXp: WIN_XP },
  })
})

test('missions and season tiers claimed on another device are claimed on this one', () => {
  const yesterday = { ...loadProgressionState(), claimedDailyMissions: ['play_three_hands'] }
  // A mission claim contains its date, and a season claim its season, track and tier. The claim of
  // 2026-03-01 is ignored because the merge is for the next day, and the older 'play_three_hands'
  // is dropped as well.
  const claims = ['mission/2026-03-01/win_one_match', 'mission/2026-03-02/complete_one_match', 'season/s1/free/2']
  expect(mergeClaims(yesterday, claims, '2026-03-02')).toMatchObject({
    claimedDailyMissions: ['complete_one_match'],
    battlePassState: { freeClaimedTiers: [2], premiumClaimedTiers: [] },
  })
})

test('changes from two tabs are combined', async () => {
  const thisTab = renderHook(() => useLocalProgression())
  // The second copy of the modules acts as another tab: it shares nothing with the first but the
  // browser's storage.
  vi.resetModules()
  const otherTab = (await import('./progressionActions')).progressionActions
  otherTab.applyMatchEnd('win')
  act(() => thisTab.result.current.claimDaily())
  otherTab.applyMatchEnd('loss')
  // Browsers send this event only to other tabs. Both copies share one window here, so the test
  // has to send it.
  act(() => void window.dispatchEvent(new StorageEvent('storage', { key: KEY })))
  // The win pays 200 coins and the loss 80. A tab that saved an outdated copy would erase one of
  // these amounts or the daily reward.
  expect(storedRecord()).toMatchObject({
    xp: WIN_XP + LOSS_XP,
    completedMatches: 2,
    velmoraCoins: 200 + FIRST_DAY + 80,
  })
  expect(thisTab.result.current.state).toEqual(storedRecord())
})

test('with full storage the progress is kept in memory, and stored once there is space', () => {
  const device = localStorage
  // Reading still works and only writing fails, as when the storage quota is used up.
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => device.getItem(key),
    setItem: () => {
      throw new Error('full')
    },
  })
  progressionActions.applyMatchEnd('win')
  expect([loadProgressionState().xp, storedRecord()]).toEqual([WIN_XP, null])
  vi.unstubAllGlobals()
  progressionActions.applyMatchEnd('win')
  // The second match is added to the record in memory, so this save also stores the first one.
  expect(storedRecord()).toMatchObject({ xp: 2 * WIN_XP, completedMatches: 2 })
})

test('a damaged record is saved under another key', () => {
  // The text is cut off and cannot be parsed. The claim therefore starts from a new record, and
  // the 9,000 coins are not carried over.
  localStorage.setItem(KEY, '{"velmoraCoins":9000,')
  progressionActions.claimDaily()
  expect(localStorage.getItem(`${KEY}.damaged`)).toBe('{"velmoraCoins":9000,')
  expect(storedRecord().velmoraCoins).toBe(FIRST_DAY)
})

test('a granted card back can be equipped, and stays after a sync with the server', () => {
  const { unlocked } = progressionActions.grantBundle({
    coins: 1000,
    xp: 500,
    items: ['back_crimson_lacquer', 'nothing'],
  })
  // The unknown item is left out without failing the rest of the bundle.
  expect(unlocked).toEqual(['back_crimson_lacquer'])
  expect(equipCardBackLocally('back_crimson_lacquer')).toBe(true)
  // The server does not list the granted card back and names another one as equipped. The granted
  // one stays equipped, and the server's is added.
  syncCardBacksKeepingGrants({ ownedIds: ['back_night'], equippedId: 'back_night' }, loadProgressionState())
  expect([readActiveCardBackId(), isCardBackOwned('back_night')]).toEqual(['back_crimson_lacquer', true])
  equipCardBackLocally('back_emerald')
  // Neither card back was granted on this device, so this time the server's answer wins: the
  // default is equipped and 'back_night' is gone.
  syncCardBacksKeepingGrants({ ownedIds: [], equippedId: null }, loadProgressionState())
  expect([readActiveCardBackId(), isCardBackOwned('back_night')]).toEqual(['back_classic', false])
})

test('all card backs of the season pass can be equipped, including the one of the last tier', () => {
  const tiers = buildBattlePassTiers('s1')
  const state = loadProgressionState()
  // 50 tiers of 750 XP each, just enough for the last one.
  saveProgressionState({ ...state, battlePassState: { ...state.battlePassState, seasonXp: 37_500 } })
  for (const [tier, id] of [
    [10, 'bp_s1_free_skin_10'],
    [50, 'bp_s1_free_skin_50'],
  ] as const) {
    // Reaching the tier is not enough; the card back is owned only after the claim.
    expect(isCardBackOwned(id)).toBe(false)
    expect(progressionActions.claimBattlePassTier(tier, 'free', tiers).ok).toBe(true)
    expect(equipCardBackLocally(id)).toBe(true)
    syncCardBacksKeepingGrants({ ownedIds: [], equippedId: 'back_classic' }, loadProgressionState())
    expect(readActiveCardBackId()).toBe(id)
  }
})

test('the device’s coins follow each change of the wallet, and never become negative', () => {
  // Each call passes the whole balance of the account, not the change.
  const coinsAfter = (balance: number) => {
    applyWallet({ coins: balance, xp: 0 })
    return loadProgressionState().velmoraCoins
  }
  progressionActions.grantBundle({ coins: 800 })
  // The first balance adds 500 to the 800 granted here, its repetition adds nothing, and the rise
  // to 12,000 adds 11,500.
  expect([500, 500, 12_000].map(coinsAfter)).toEqual([1300, 1300, 12_800])
  expect(progressionActions.unlockItem('skin_royal_green')).toBe(true)
  const coinsLeft = 12_800 - (findCosmetic('skin_royal_green')?.unlockCost ?? 0)
  // The balance stays at 12,000, then rises by 100 and falls by 1,100. The price of the skin is
  // not returned by any of these steps.
  expect([12_000, 12_100, 11_000].map(coinsAfter), 'what was spent stays spent').toEqual([
    coinsLeft,
    coinsLeft + 100,
    coinsLeft - 1000,
  ])
  progressionActions.applyMatchEnd('win', { mode: 'quick', authState: 'signed', matchId: 'the evening match' })
  // The win is worth 200 coins. At 11,000 the device has as many coins as before the match, and
  // only the rise to 11,200 adds them.
  expect([11_000, 11_200].map(coinsAfter), 'the reward of a match counts once').toEqual([
    coinsLeft - 1000,
    coinsLeft - 800,
  ])
  // The fall by 11,200 is more than the device has left after buying the skin, so the result stops
  // at 0.
  expect(coinsAfter(0)).toBe(0)
  // This text cannot be parsed, so a new record begins with 0 coins and receives the whole
  // balance.
  localStorage.setItem(KEY, '{"velmoraCoins":96')
  expect(coinsAfter(11_000), 'a lost record is made good').toBe(11_000)
})

test('a level reached on another device is not celebrated, but grants its items', () => {
  const onResult = vi.fn()
  const win = () => progressionActions.applyMatchEnd('win', { mode: 'quick', authState: 'signed', onResult })
  // 4,600 XP is level 10, as each level takes 500. The coins are exactly those of the wallet,
  // without a bonus for the levels passed.
  applyWallet({ coins: 3000, xp: 4600 })
  expect(loadProgressionState()).toMatchObject({ level: 10, velmoraCoins: 3000 })
  expect(isCardBackOwned('back_crimson_lacquer')).toBe(true)
  win()
  expect(onResult.mock.lastCall?.[0]).toMatchObject({ leveledUp: false })
  // Level 11 starts at 5,000 XP, so the next win crosses it on this device and does pay the bonus.
  applyWallet({ coins: 3200, xp: 4900 })
  win()
  expect(onResult.mock.lastCall?.[0]).toMatchObject({ previousLevel: 10, newLevel: 11, levelUpBonusCoins: 700 })
})

test('an open page updates the date at midnight', () => {
  // Month 2 is March, so the clock starts two minutes before the end of the month.
  vi.useFakeTimers({ now: new Date(2025, 2, 31, 23, 58) })
  const { result, unmount } = renderHook(() => useLocalProgression())
  act(() => result.current.claimDaily())
  expect(result.current.todayIso).toBe('2025-03-31')
  // Three minutes lead to 00:01 of the next day, and the page has to notice this by its own timer.
  act(() => void vi.advanceTimersByTime(3 * 60_000))
  expect(result.current.todayIso).toBe('2025-04-01')
  act(() => result.current.claimDaily())
  // The second claim pays the reward of the second day, which shows that the new date is used and
  // the streak goes on.
  expect(result.current.state.velmoraCoins).toBe(FIRST_DAY + SECOND_DAY)
  unmount()
  // The timer must end with the component, or it would keep running after the page is left.
  expect(vi.getTimerCount()).toBe(0)
})
