/*
 * Decides whether a cosmetic item can be bought, granted or equipped, and returns a new
 * progression state or the reason for refusal. The input state is never changed, so the caller has
 * to store `next`. The item's category selects which fields of the state hold its owned ids and
 * its selected id.
 */
import { type CosmeticItem, findCosmetic } from '../catalogues/cosmetics'
import type { ProgressionOutcome } from './coinsAndXp'
import { COSMETIC_FIELDS, type ProgressionState } from './progressionState'

export function isCosmeticOwned(state: ProgressionState, item: CosmeticItem): boolean {
  return state[COSMETIC_FIELDS[item.category].owned].includes(item.id)
}

export function purchaseCosmetic(
  state: ProgressionState,
  id: string,
): ProgressionOutcome<'unknown_item' | 'already_owned' | 'insufficient_coins', { readonly spent: number }> {
  // Grants first, so an unknown or owned item is refused before its price matters. If the coins
  // then fall short, the granted state is simply dropped.
  const grantResult = grantCosmetic(state, id)
  if (!grantResult.ok) return grantResult
  const spent = findCosmetic(id)?.unlockCost ?? 0
  // An exact amount is enough: 300 coins for a price of 300 leave 0.
  if (state.velmoraCoins < spent) return { ok: false, reason: 'insufficient_coins' }
  return { ok: true, next: { ...grantResult.next, velmoraCoins: state.velmoraCoins - spent }, spent }
}

/** Grants an item free of charge. */
export function grantCosmetic(
  state: ProgressionState,
  id: string,
): ProgressionOutcome<'unknown_item' | 'already_owned'> {
  const item = findCosmetic(id)
  if (!item) return { ok: false, reason: 'unknown_item' }
  if (isCosmeticOwned(state, item)) return { ok: false, reason: 'already_owned' }
  const { owned } = COSMETIC_FIELDS[item.category]
  return { ok: true, next: { ...state, [owned]: [...state[owned], id] } }
}

export function equipCosmetic(state: ProgressionState, id: string): ProgressionOutcome<'unknown_item' | 'not_owned'> {
  const item = findCosmetic(id)
  if (!item) return { ok: false, reason: 'unknown_item' }
  if (!isCosmeticOwned(state, item)) return { ok: false, reason: 'not_owned' }
  return { ok: true, next: { ...state, [COSMETIC_FIELDS[item.category].selected]: id } }
}
