import { compactCoins } from '../../shell/chrome/compactCoins'
import { formatCount } from '../../shell/texts/numberTexts'

/** Returns for example 850, 2.5k, 304k or 1.3M. From 10,000 on, thousands are rounded to whole numbers. */
export const compactNumberText = (coins: number): string =>
  coins >= 10_000 && coins < 1_000_000 ? `${Math.round(coins / 1000)}k` : compactCoins(coins)

/** Like `compactNumberText`, but also for negative numbers: -2.5k. */
export function compactSignedText(amount: number): string {
  if (!Number.isFinite(amount) || Math.abs(amount) < 1000) return wholeNumberText(amount)
  return `${amount < 0 ? '-' : ''}${compactNumberText(Math.abs(amount))}`
}

/** Returns for example 304,000. Adding 0 turns -0 into 0. */
export const wholeNumberText = (amount: number): string =>
  Number.isFinite(amount) ? formatCount(Math.trunc(amount) + 0) : '0'
