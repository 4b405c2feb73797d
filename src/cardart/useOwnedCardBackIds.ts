/*
 * Gives components the owned items of the card back store.
 */
import { useOwnedItems } from '../shell/storage/ownershipStore'
import { cardBackStore } from './cardBackStore'

export const useOwnedCardBackIds = () => useOwnedItems(cardBackStore)
