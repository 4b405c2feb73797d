import { cardBackCatalog } from '../../cardart/cardBackCatalogue'
import {
  isCardBackOwned,
  readActiveCardBackId,
  syncCardBacksFromServer,
  unlockCardBackLocally,
} from '../../cardart/cardBackStore'
import { SEASON_CARD_BACKS } from '../../cardart/seasonCardBacks'
import type { ProgressionState } from './progressionState'

/** Levels, bundles and the season pass give backs that the server knows nothing of. */
function backsOf(state: ProgressionState): readonly string[] {
  const owned = new Set([...state.ownedCardBacks, ...lastTierBack(state)])
  return [...cardBackCatalog, ...SEASON_CARD_BACKS]
    .filter((back) => back.rarity !== 'starter' && owned.has(back.id))
    .map((back) => back.id)
}

/** No price list holds the back of the last free tier, so the record cannot list it: the claimed tier stands for it. */
function lastTierBack({ battlePassState: { seasonId, freeClaimedTiers } }: ProgressionState): readonly string[] {
  return freeClaimedTiers.includes(50) ? [`bp_${seasonId}_free_skin_50`] : []
}

/** What the player's progress owns can be put on the cards. */
export function shareGiftedCardBacks(state: ProgressionState): void {
  for (const id of backsOf(state)) if (!isCardBackOwned(id)) unlockCardBackLocally(id)
}

/** Takes over the server's listing without taking away a gift, nor the gift that is on the cards. */
export function syncCardBacksKeepingGifts(
  server: { readonly ownedIds: readonly string[]; readonly equippedId: string | null },
  state: ProgressionState,
): void {
  const gifts = backsOf(state).filter((id) => !server.ownedIds.includes(id))
  const active = readActiveCardBackId()
  syncCardBacksFromServer({
    ownedIds: [...server.ownedIds, ...gifts],
    equippedId: gifts.includes(active) ? active : server.equippedId,
  })
}
