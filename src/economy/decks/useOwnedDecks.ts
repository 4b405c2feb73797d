import { useOwnedItems } from '../../shell/storage/ownershipStore'
import { deckStore } from './deckStore'

export const useOwnedDecks = () => useOwnedItems(deckStore)
