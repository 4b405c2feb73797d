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
export function isTableTierUnlocked(state: ProgressionState, tierId: TableTierId): boolean {
  return state.velmoraCoins >= findTableTier(tierId).unlockRequirement
}

export function selectTableTier(state: ProgressionState, tierId: TableTierId): TierChoice {
  const { id, unlockRequirement: required } = findTableTier(tierId)
  if (!isTableTierUnlocked(state, id))
    return { ok: false, reason: 'unlock_requirement_not_met', required, have: state.velmoraCoins }
  const ownedTableTiers = state.ownedTableTiers.includes(id) ? state.ownedTableTiers : [...state.ownedTableTiers, id]
  return { ok: true, next: { ...state, selectedTableTier: id, ownedTableTiers } }
}
