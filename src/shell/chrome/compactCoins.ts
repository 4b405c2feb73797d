import { formatCount, formatLocalCount } from '../texts/numberTexts'

/** Rounds to one decimal. */
const toTenths = (quotient: number) => Math.round(quotient * 10) / 10

/** Returns an amount as short text: 999, 1.3k, 23.4k, 1.3M. */
export function compactCoins(coins: number): string {
  if (coins >= 1_000_000) return `${toTenths(coins / 1_000_000)}M`
  if (coins >= 1000) return `${toTenths(coins / 1000)}k`
  return formatCount(coins)
}

/** Returns a player's balance as text, in the same format on all pages: 9,999 or 12.3K. */
export const formatBalance = (coins: number): string =>
  coins >= 10_000 ? compactCoins(coins).toUpperCase() : formatLocalCount(coins)
