import { compactCoins } from '../../shell/chrome/compactCoins'
import { formatCount } from '../../shell/texts/numberTexts'

/** 850, 2.5k, 304k, 1.3M */
export const compactNumberText = compactCoins

/** As `compactNumberText`, for any number: -2.5k. */
export function compactSignedText(amount: number): string {
  if (!Number.isFinite(amount) || Math.abs(amount) < 1000) return wholeNumberText(amount)
  return `${amount < 0 ? '-' : ''}${compactCoins(Math.abs(amount))}`
}

/** 304,000. Adding zero keeps "-0" away. */
export const wholeNumberText = (amount: number): string =>
  Number.isFinite(amount) ? formatCount(Math.trunc(amount) + 0) : '0'
