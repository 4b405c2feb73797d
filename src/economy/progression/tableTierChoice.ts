import { findTableTier, type TableTierId } from '../catalogues/tableTiers'
import type { ProgressionState } from './progressionState'

export type TierChoice =
  | { readonly ok: true; readonly next: ProgressionState }
  | {
      readonly ok: false
      readonly reason: 'unlock_requirement_not_met'
      readonly required: number
      readonly have: number
    }

/** The player must hold the coins each time, also for a tier played before; none are spent. */
export const isTableTierUnlocked = (balance: number | null, tierId: TableTierId): boolean =>
  (balance ?? 0) >= findTableTier(tierId).unlockRequirement

/** What the choice of a table is made by: the lowest one is open to everybody, whatever is known of their coins. */
export const coinsForTables = (balance: number | null): number =>
  Math.max(findTableTier('classic_felt').unlockRequirement, balance ?? 0)

/** `balance`: the coins that are asked for again when a match is paid. */
export function selectTableTier(state: ProgressionState, tierId: TableTierId, balance: number): TierChoice {
  const { id, unlockRequirement: required } = findTableTier(tierId)
  if (!isTableTierUnlocked(balance, id))
    return { ok: false, reason: 'unlock_requirement_not_met', required, have: balance }
  const ownedTableTiers = state.ownedTableTiers.includes(id) ? state.ownedTableTiers : [...state.ownedTableTiers, id]
  return { ok: true, next: { ...state, selectedTableTier: id, ownedTableTiers } }
}

/** The tier at which a match is played: the one asked for, as long as the player's coins open it. */
export function playedTableTier(asked: TableTierId, balance: number | null): TableTierId {
  return balance === null || isTableTierUnlocked(balance, asked) ? asked : 'classic_felt'
}
