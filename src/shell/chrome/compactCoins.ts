import { formatCount, formatLocalCount } from '../texts/numberTexts'

/** Halves go up. */
const tenths = (quotient: number) => Math.round(quotient * 10) / 10

/** An amount in few characters: 999, 1.3k, 23.4k, 1.3M. */
export function compactCoins(coins: number): string {
  if (coins >= 1_000_000) return `${tenths(coins / 1_000_000)}M`
  if (coins >= 1000) return `${tenths(coins / 1000)}k`
  return formatCount(coins)
}

/** What a player has, alike on every page: 9,999 and 12.3K. */
export const purseText = (coins: number): string =>
  coins >= 10_000 ? compactCoins(coins).toUpperCase() : formatLocalCount(coins)
