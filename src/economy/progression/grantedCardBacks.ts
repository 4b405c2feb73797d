import { cardBackCatalog } from '../../cardart/cardBackCatalogue'
import {
  isCardBackOwned,
  readActiveCardBackId,
  syncCardBacksFromServer,
  unlockCardBackLocally,
} from '../../cardart/cardBackStore'
import { SEASON_CARD_BACKS } from '../../cardart/seasonCardBacks'
import type { ProgressionState } from './progressionState'

/**
 * Returns the card backs that this device has granted for levels, bundles and the season pass. The server does not know
 * them.
 */
function grantedCardBackIds(state: ProgressionState): readonly string[] {
  const ownedIds = new Set([...state.ownedCardBacks, ...lastTierCardBackIds(state)])
  return [...cardBackCatalog, ...SEASON_CARD_BACKS]
    .filter((cardBack) => cardBack.rarity !== 'starter' && ownedIds.has(cardBack.id))
    .map((cardBack) => cardBack.id)
}

/**
 * Returns the card back of the last free tier of each season in which the player has claimed that tier. These card
 * backs are not in the catalogue of items, so `ownedCardBacks` does not contain them.
 */
function lastTierCardBackIds({ battlePassState, pastSeasons }: ProgressionState): readonly string[] {
  return [...pastSeasons, battlePassState].flatMap(({ seasonId, freeClaimedTiers }) =>
    freeClaimedTiers.includes(50) ? [`bp_${seasonId}_free_skin_50`] : [],
  )
}

/** Adds all owned card backs of the progression record to the card back store, so that they can be equipped. */
export function unlockGrantedCardBacks(state: ProgressionState): void {
  for (const id of grantedCardBackIds(state)) if (!isCardBackOwned(id)) unlockCardBackLocally(id)
}

/**
 * Replaces the card backs of this device by those of the server. Card backs that only this device has granted are kept,
 * and one of them can stay equipped.
 */
export function syncCardBacksKeepingGrants(
  server: { readonly ownedIds: readonly string[]; readonly equippedId: string | null },
  state: ProgressionState,
): void {
  const grantedIds = grantedCardBackIds(state).filter((id) => !server.ownedIds.includes(id))
  const equippedId = readActiveCardBackId()
  syncCardBacksFromServer({
    ownedIds: [...server.ownedIds, ...grantedIds],
    equippedId: grantedIds.includes(equippedId) ? equippedId : server.equippedId,
  })
}
