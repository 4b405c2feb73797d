import { createOwnershipStore } from '../shell/storage/ownershipStore'
import { cardBackCatalog, DEFAULT_CARD_BACK_ID, isEquippableCardBackId } from './cardBackCatalogue'

/** Stores which card backs the player owns, and which one is equipped. */
export const cardBackStore = createOwnershipStore({
  activeKey: 'velmora304.activeCardBackId.v1',
  ownedKey: 'velmora304.ownedCardBackIds.v1',
  event: 'velmora304-active-card-back-changed',
  isKnown: isEquippableCardBackId,
  defaultIds: cardBackCatalog.filter((record) => record.rarity === 'starter').map((record) => record.id),
  defaultId: DEFAULT_CARD_BACK_ID,
})

export const {
  readActive: readActiveCardBackId,
  readOwned: readOwnedCardBackIds,
  isOwned: isCardBackOwned,
  equip: equipCardBackLocally,
  unlock: unlockCardBackLocally,
} = cardBackStore

/** Replaces the card backs stored on the device by those of the server. */
export function syncCardBacksFromServer(server: {
  readonly ownedIds: readonly string[]
  readonly equippedId: string | null
}): void {
  cardBackStore.replace(server.ownedIds, server.equippedId)
}
