/*
 * Works out what a full cup collects and pays, in whole coins. `summarizePrizePool` goes from
 * capacity to collected fees to the standard pool, replaces that pool with the guaranteed amount
 * where the mode asks for it, and splits the result over four ranks. Shares are rounded down and
 * what is left is assigned by subtraction, so no coin gets lost.
 */
import { CUP_ENTRY_COINS, PRIZE_POOL_PERCENT, PRIZE_SPLIT_PERCENT } from '../../economy/catalogues/prices'
import type { CalendarEvent } from '../calendar/eventCalendar'
import { compactSignedText } from './coinTexts'

/** Coins for ranks 1 to 4. */
export type PrizeSplit = readonly [first: number, second: number, third: number, fourth: number]

export type PrizePoolSummary = {
  readonly mode: CalendarEvent['prizePoolMode']
  readonly entryCoinsPerPlayer: number
  readonly capacityPlayers: number
  readonly capacityPairs: number
  readonly collectedAtCapacity: number
  /**
   * Calculated for guaranteed events as well, as the base of the launch bonus.
   */
  readonly standardPrizePoolAtCapacity: number
  /** Entry fees that are not paid out as prizes. */
  readonly economySinkAtCapacity: number
  /**
   * The pool that is labelled and split into payouts: the guaranteed amount or the standard one,
   * depending on the mode.
   */
  readonly displayedPrizePool: number
  readonly launchBonusOverStandard: number
  readonly payouts: PrizeSplit
  readonly prizePoolLabel: string
  readonly prizePoolNote: string
}

/**
 * Rejects zero, negative numbers, NaN and infinity, so the calculations below return 0 for them.
 */
const isAmount = (value: number) => Number.isFinite(value) && value > 0
/**
 * Multiplies before dividing, so rounding happens once, at the end: 95% of 42 is 3990 / 100, which
 * becomes 39.
 */
const share = (amount: number, percent: number) => Math.floor((amount * percent) / 100)

const collectedEntryCoins = (players: number, entryPerPlayer: number): number =>
  isAmount(players) && isAmount(entryPerPlayer) ? Math.floor(players) * Math.floor(entryPerPlayer) : 0

const standardPrizePool = (collected: number): number =>
  isAmount(collected) ? share(collected, PRIZE_POOL_PERCENT) : 0

/**
 * Subtracts instead of taking a percentage of its own, so pool and sink add up to the collected
 * coins: 42 - 39 = 3.
 */
const economySink = (collected: number): number => (isAmount(collected) ? collected - standardPrizePool(collected) : 0)

export function splitPrizePool(pool: number): PrizeSplit {
  if (!isAmount(pool)) return [0, 0, 0, 0]
  const firstPrize = share(pool, PRIZE_SPLIT_PERCENT[0])
  const second = share(pool, PRIZE_SPLIT_PERCENT[1])
  const third = share(pool, PRIZE_SPLIT_PERCENT[2])
  // The fourth prize takes the rounding remainder, which makes the four add up to a whole-number
  // pool. For 39 coins it is 39 - 19 - 9 - 5 = 6, more than the third prize.
  return [firstPrize, second, third, pool - firstPrize - second - third]
}

/**
 * Asks for the phases alone, so a partial event is enough; omitted fields get the defaults below.
 */
type PricedEvent = Partial<
  Pick<CalendarEvent, 'prizePoolMode' | 'prizePoolGuaranteedCoins' | 'entryCoinsPerPlayer'>
> & { readonly phases: readonly { readonly capacityPairs: number | null }[] }

/** Returns the total entry fees and prizes of an event with a full cup. */
export function summarizePrizePool(event: PricedEvent): PrizePoolSummary {
  const {
    prizePoolMode: mode = 'formula_95pct',
    entryCoinsPerPlayer = CUP_ENTRY_COINS,
    prizePoolGuaranteedCoins = 0,
  } = event
  const isGuaranteed = mode === 'guaranteed_launch'
  // The second phase sets the size of the cup. If it is absent or has no capacity, 64 pairs are
  // assumed.
  const capacityPairs = event.phases[1]?.capacityPairs ?? 64
  const capacityPlayers = capacityPairs * 2
  const collected = collectedEntryCoins(capacityPlayers, entryCoinsPerPlayer)
  const standard = standardPrizePool(collected)
  const displayed = isGuaranteed ? Math.max(0, Math.floor(prizePoolGuaranteedCoins)) : standard
  const amountText = compactSignedText(displayed)
  return {
    mode,
    entryCoinsPerPlayer,
    capacityPlayers,
    capacityPairs,
    collectedAtCapacity: collected,
    standardPrizePoolAtCapacity: standard,
    economySinkAtCapacity: economySink(collected),
    displayedPrizePool: displayed,
    launchBonusOverStandard: isGuaranteed ? Math.max(0, displayed - standard) : 0,
    payouts: splitPrizePool(displayed),
    prizePoolLabel: isGuaranteed
      ? `${amountText} Guaranteed Launch Prize Pool`
      : `Projected Prize Pool · ${amountText}`,
    prizePoolNote: isGuaranteed
      ? 'Launch bonus included'
      : `Based on a full ${capacityPlayers}-player field · 95% of entries · 5% economy sink`,
  }
}
