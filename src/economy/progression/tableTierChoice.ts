import { findTableTier, type TableTierId } from '../catalogues/tableTiers'
import type { ProgressionState } from './progressionState'
import { lastKnownBalance } from './walletCoinSync'

export type TierChoice =
  | { readonly ok: true; readonly next: ProgressionState }
  | {
      readonly ok: false
      readonly reason: 'unlock_requirement_not_met'
      readonly required: number
      readonly have: number
    }

/**
 * True if the balance reaches the minimum of the tier. This is checked before every match, but the coins are not spent.
 */
export const isTableTierUnlocked = (balance: number | null, tierId: TableTierId): boolean =>
  (balance ?? 0) >= findTableTier(tierId).unlockRequirement

/**
 * Returns the balance to compare with the tiers. It is at least the minimum of the lowest tier, which is open to
 * everybody. While the account's balance is unknown, the last one that this device knows counts.
 */
export const balanceForTableTiers = (balance: number | null): number =>
  Math.max(findTableTier('classic_felt').unlockRequirement, balance ?? lastKnownBalance())

/** Selects a table tier if `balance` is sufficient. The balance is checked again when the match reward is paid. */
export function selectTableTier(state: ProgressionState, tierId: TableTierId, balance: number): TierChoice {
  const { id, unlockRequirement: required } = findTableTier(tierId)
  if (!isTableTierUnlocked(balance, id))
    return { ok: false, reason: 'unlock_requirement_not_met', required, have: balance }
  const ownedTableTiers = state.ownedTableTiers.includes(id) ? state.ownedTableTiers : [...state.ownedTableTiers, id]
  return { ok: true, next: { ...state, selectedTableTier: id, ownedTableTiers } }
}

/** Returns the requested tier, or the lowest one if the player's balance is too low for it. */
export function resolveTableTier(requestedTier: TableTierId, balance: number | null): TableTierId {
  return balance === null || isTableTierUnlocked(balance, requestedTier) ? requestedTier : 'classic_felt'
}
