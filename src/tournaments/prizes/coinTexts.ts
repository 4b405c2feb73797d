import { compactCoins } from '../../shell/chrome/compactCoins'
import { formatCount } from '../../shell/texts/numberTexts'

/** 850, 2.5k, 304k, 1.3M. Prizes and pools are told in whole thousands. */
export const compactNumberText = (coins: number): string =>
  coins >= 10_000 && coins < 1_000_000 ? `${Math.round(coins / 1000)}k` : compactCoins(coins)

/** The same as `compactNumberText`, for any number: -2.5k. */
export function compactSignedText(amount: number): string {
  if (!Number.isFinite(amount) || Math.abs(amount) < 1000) return wholeNumberText(amount)
  return `${amount < 0 ? '-' : ''}${compactNumberText(Math.abs(amount))}`
}

/** 304,000. Adding zero keeps "-0" away. */
export const wholeNumberText = (amount: number): string =>
  Number.isFinite(amount) ? formatCount(Math.trunc(amount) + 0) : '0'
