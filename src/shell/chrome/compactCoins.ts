import { formatCount } from '../texts/numberTexts'

/** Halves go up. */
const tenths = (quotient: number) => Math.round(quotient * 10) / 10

/** A balance in few characters, alike on every page: 999, 1.3k, 23.4k, 1.3M. */
export function compactCoins(coins: number): string {
  if (coins >= 1_000_000) return `${tenths(coins / 1_000_000)}M`
  if (coins >= 1000) return `${tenths(coins / 1000)}k`
  return formatCount(coins)
}
