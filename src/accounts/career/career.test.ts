// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import {
  getAchievementUnlockTimes,
  getUnlockedAchievementIds,
  latestUnlockedAchievements,
  subscribeAchievementUnlocks,
  unlockAchievement,
} from './achievements'
import { careerWinRate, getCareerStats, incrementCareerStat, subscribeCareerStats } from './careerStats'
import { appendMatchHistory, listMatchHistory } from './matchHistory'
import { checkTierPromotion, levelsToNextTier, nextTierForLevel, tierForLevel } from './playerTiers'

// All records under test are kept in `localStorage`, so clearing it gives each test a player
// without any progress.
beforeEach(() => localStorage.clear())

test('counters accept positive whole numbers only, notify listeners, and are separate for each game', () => {
  const receivedCounts: number[] = []
  // The listener reads the counter itself, which shows that the new value is readable by the time
  // listeners are called.
  const stop = subscribeCareerStats(() => receivedCounts.push(getCareerStats().tricksWon))
  expect(incrementCareerStat('tricksWon')).toBe(1)
  // Fractions are added as they are: 1 + 2.5 = 3.5. The invalid amounts below leave this value
  // unchanged.
  expect(incrementCareerStat('tricksWon', 2.5)).toBe(3.5)
  for (const invalidCount of [0, -1, Number.NaN, Number.POSITIVE_INFINITY])
    expect(incrementCareerStat('tricksWon', invalidCount)).toBe(3.5)
  incrementCareerStat('tricksWon', 1, 'kestani29')
  // The invalid amounts and the other game's counter have not notified this listener.
  expect(receivedCounts).toEqual([1, 3.5])
  stop()
  expect(getCareerStats().updatedAt).toMatch(/^\d{4}-.*Z$/)
  expect(getCareerStats('kestani29').tricksWon).toBe(1)
})

// Each field is checked separately: the text "7" is replaced by 0, while the number 4 in the same
// record is kept.
test.each([
  ['[1,2]', 0],
  ['{"matchesPlayed":"7","handsPlayed":4}', 4],
  ['no json', 0],
])('valid fields of the damaged record %s are kept', (stored, handsPlayed) => {
  localStorage.setItem('velmora304.careerStats.v1', stored)
  expect(getCareerStats()).toMatchObject({ matchesPlayed: 0, handsPlayed, updatedAt: '' })
})

test('the win rate is rounded, and unknown before the first match', () => {
  const rate = (matchesWon: number, matchesPlayed: number) =>
    careerWinRate({ ...getCareerStats(), matchesWon, matchesPlayed })
  // 2 of 3 is 66.7 %, rounded to 67, and 1 of 8 is 12.5 %, rounded up to 13.
  expect([rate(0, 0), rate(2, 3), rate(1, 8)]).toEqual([null, 67, 13])
})

test('an achievement is unlocked once, with its time, and only if it exists', () => {
  // Fixed times one second apart give the two achievements a definite order for the check of the
  // latest ones.
  vi.useFakeTimers({ now: 1000 })
  const receivedEvents: string[] = []
  subscribeAchievementUnlocks(({ name }) => receivedEvents.push(name))
  // The number is dropped when the record is read. The unknown id is text, so it stays in the
  // list, but it is not among the latest achievements.
  localStorage.setItem('velmora304.achievements.unlocked.v1', '["old_one",5]')
  expect(unlockAchievement('ach_first_win')).toBe(true)
  vi.setSystemTime(2000)
  expect([unlockAchievement('ach_first_win'), unlockAchievement('ach_nothing')]).toEqual([false, false])
  unlockAchievement('ach_royal_match')
  unlockAchievement('ach_royal_match', 'kestani29')
  vi.useRealTimers()
  expect(receivedEvents).toEqual(['First Victory', 'Royal Match'])
  expect([...getUnlockedAchievementIds()]).toEqual(['old_one', 'ach_first_win', 'ach_royal_match'])
  expect(getAchievementUnlockTimes().get('ach_first_win')).toBe(new Date(1000).toISOString())
  expect(latestUnlockedAchievements().map(({ glyph }) => glyph)).toEqual(['♛', '✦'])
})

test('tiers are ranges of levels', () => {
  const names = [0, Number.NaN, 4.9, 5, 19, 20, 49, 50, 1000].map((level) => tierForLevel(level).id)
  expect(names).toEqual([
    ...['apprentice', 'apprentice', 'apprentice', 'adept', 'master'],
    ...['diamond', 'champion', 'legend', 'legend'],
  ])
  expect([0, 1, 4, 35, 50].map(levelsToNextTier)).toEqual([1, 4, 1, 15, 0])
  // No comparison with NaN is true, so no tier is found above it.
  expect(nextTierForLevel(Number.NaN)).toBeNull()
})

test('a promotion is reported once, but not on the first call and not for a lower tier', () => {
  expect(checkTierPromotion(1)).toBeNull()
  expect(checkTierPromotion(12)).toMatchObject({ from: { id: 'apprentice' }, to: { id: 'master' } })
  // The lower tier for level 3 is stored although nothing is reported, so reaching level 5
  // afterwards counts as a promotion again.
  expect([checkTierPromotion(12), checkTierPromotion(3)]).toEqual([null, null])
  expect(checkTierPromotion(5)?.to.id).toBe('adept')
  // A stored id that matches no tier gives nothing to compare with, so even the highest tier is
  // not reported as a promotion.
  localStorage.setItem('velmora304.lastSeenTier.v1', 'emperor')
  expect(checkTierPromotion(50)).toBeNull()
})

test('the history keeps the latest twenty matches and drops invalid entries', () => {
  localStorage.setItem('velmora304.matchHistory.v1', '{"items":[{"id":"odd","outcome":"fled"}]}')
  // Adds 21 matches, one more than the limit. The first, with 0.7 lives rounded down to 0, drops
  // out, so the oldest one left has 1.
  for (let lives = 0; lives <= 20; lives++) {
    appendMatchHistory({ outcome: 'won', myLives: lives + 0.7, opLives: -2, mode: 'private' })
  }
  const history = listMatchHistory()
  expect(history).toHaveLength(20)
  expect(history[0]).toMatchObject({ myLives: 20, opLives: 0 })
  expect(history.at(-1)?.myLives).toBe(1)
  expect([listMatchHistory(2).length, listMatchHistory(Number.NaN).length]).toEqual([2, 0])
})
