import { useActiveItem } from '../shell/storage/ownershipStore'
import { cardBackStore } from './cardBackStore'

/** Returns the id of the equipped card back and a function that changes it. */
export const useActiveCardBackId = () => useActiveItem(cardBackStore)
