/*
 * Pins the prize arithmetic and the coin texts with worked numbers. The summaries cover guaranteed
 * and calculated pools, rounding and unusable entry fees, and the calendar's stored estimates are
 * compared with the same calculation.
 */
import { expect, test } from 'vitest'
import { EVENT_CALENDAR } from '../calendar/eventCalendar'
import { compactNumberText, compactSignedText, wholeNumberText } from './coinTexts'
import { splitPrizePool, summarizePrizePool } from './prizePool'

/**
 * The summary reads the capacity from the second phase, so the first one is only a placeholder.
 */
const phases = (capacityPairs: number | null) => [{ capacityPairs: null }, { capacityPairs }]

// 64 pairs are 128 players, who pay 128 × 2500 = 320,000. Of that 304,000 is the standard pool,
// which leaves 16,000, and the bonus is 500,000 - 304,000.
test('the launch event shows its guaranteed prize pool and the bonus over the standard one', () => {
  expect(summarizePrizePool({ ...EVENT_CALENDAR[0]!, entryCoinsPerPlayer: 2500 })).toEqual({
    mode: 'guaranteed_launch',
    entryCoinsPerPlayer: 2500,
    capacityPlayers: 128,
    capacityPairs: 64,
    collectedAtCapacity: 320_000,
    standardPrizePoolAtCapacity: 304_000,
    economySinkAtCapacity: 16_000,
    displayedPrizePool: 500_000,
    launchBonusOverStandard: 196_000,
    payouts: [250_000, 125_000, 75_000, 50_000],
    prizePoolLabel: '500k Guaranteed Launch Prize Pool',
    prizePoolNote: 'Launch bonus included',
  })
})

// In the second row 6 players pay 42 coins, and 95% of that is 39.9, cut to 39. The first three
// shares are cut to 19, 9 and 5, and the fourth rank gets the remaining 6.
test.each([
  [
    { entryCoinsPerPlayer: 2500, phases: phases(null) },
    304_000,
    [152_000, 76_000, 45_600, 30_400],
    'Projected Prize Pool · 304k',
  ],
  [{ entryCoinsPerPlayer: 7, phases: phases(3) }, 39, [19, 9, 5, 6], 'Projected Prize Pool · 39'],
  [{ entryCoinsPerPlayer: -7, phases: phases(3) }, 0, [0, 0, 0, 0], 'Projected Prize Pool · 0'],
  [
    { prizePoolMode: 'guaranteed_launch' as const, prizePoolGuaranteedCoins: 100_000, phases: phases(64) },
    100_000,
    [50_000, 25_000, 15_000, 10_000],
    '100k Guaranteed Launch Prize Pool',
  ],
  [
    { prizePoolMode: 'guaranteed_launch' as const, phases: phases(64) },
    0,
    [0, 0, 0, 0],
    '0 Guaranteed Launch Prize Pool',
  ],
])('%j pays %d coins in total', (event, displayedPrizePool, payouts, prizePoolLabel) => {
  // The bonus is 0 in the guaranteed rows too, because it is not allowed to fall below zero when
  // the guarantee is smaller than the standard pool.
  expect(summarizePrizePool(event)).toMatchObject({
    displayedPrizePool,
    payouts,
    prizePoolLabel,
    launchBonusOverStandard: 0,
  })
})

test('every estimate in the calendar equals the calculated prize pool', () => {
  for (const event of EVENT_CALENDAR)
    expect(summarizePrizePool(event).displayedPrizePool).toBe(event.prizePoolEstimateCoins)
  // A single coin rounds down to 0 for the first three ranks, so the remainder goes to the fourth.
  expect(splitPrizePool(1)).toEqual([0, 0, 0, 1])
})

test.each([
  [compactNumberText, 1050, '1.1k'],
  [compactNumberText, 9999, '10k'],
  [compactNumberText, 999_999, '1000k'],
  [compactSignedText, -2500, '-2.5k'],
  [compactSignedText, -15_000, '-15k'],
  [compactSignedText, 999.7, '999'],
  [compactSignedText, -0.5, '0'],
  [compactSignedText, Number.NaN, '0'],
  [wholeNumberText, 1234.9, '1,234'],
  [wholeNumberText, Number.POSITIVE_INFINITY, '0'],
])('%o formats %d as %s', (format, amount, text) => {
  expect(format(amount)).toBe(text)
})
