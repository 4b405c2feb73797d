import { formatCount } from '../texts/numberTexts'

/** A balance in few characters: 999, 1.3k, 12k, 1.3M. */
export function compactCoins(coins: number): string {
  // The quotients are rounded as they are; halves go up.
  if (coins >= 1_000_000) return `${Math.round((coins / 1_000_000) * 10) / 10}M`
  if (coins >= 10_000) return `${Math.round(coins / 1000)}k`
  if (coins >= 1000) return `${Math.round((coins / 1000) * 10) / 10}k`
  return formatCount(coins)
}
