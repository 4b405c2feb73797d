import { useActiveItem } from '../../shell/storage/ownershipStore'
import { deckStore } from './deckStore'

/** The deck that dresses the table. */
export const useActiveDeck = () => useActiveItem(deckStore)
