import { createOwnershipStore } from '../../shell/storage/ownershipStore'
import { DECK_CATALOG, DEFAULT_DECK_ID, isCatalogueDeckId } from '../catalogues/deckCatalogue'

export const deckStore = createOwnershipStore({
  activeKey: 'velmora304.activeDeckId.v1',
  ownedKey: 'velmora304.ownedDeckIds.v1',
  event: 'velmora304-active-deck-changed',
  isKnown: isCatalogueDeckId,
  defaultIds: DECK_CATALOG.filter((deck) => deck.defaultUnlocked).map((deck) => deck.id),
  defaultId: DEFAULT_DECK_ID,
})

export const {
  readActive: readActiveDeckId,
  readOwned: readOwnedDeckIds,
  isOwned: isDeckOwned,
  equip: equipDeck,
  unlock: unlockDeck,
} = deckStore
