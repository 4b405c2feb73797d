import { cardBackCatalog } from '../../cardart/cardBackCatalogue'
import {
  isCardBackOwned,
  readActiveCardBackId,
  syncCardBacksFromServer,
  unlockCardBackLocally,
} from '../../cardart/cardBackStore'
import type { ProgressionState } from './progressionState'

/** Levels, bundles and the season pass give backs that the server knows nothing of. */
function backsOf(state: ProgressionState): readonly string[] {
  return cardBackCatalog
    .filter((back) => back.rarity !== 'starter' && state.ownedCardBacks.includes(back.id))
    .map((back) => back.id)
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
