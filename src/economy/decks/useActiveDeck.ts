import { useActiveItem } from '../../shell/storage/ownershipStore'
import { deckStore } from './deckStore'

/** Returns the equipped deck, which determines the style of the table. */
export const useActiveDeck = () => useActiveItem(deckStore)
