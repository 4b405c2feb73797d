import { useActiveItem } from '../shell/storage/ownershipStore'
import { cardBackStore } from './cardBackStore'

/** The back on every closed card. */
export const useActiveCardBackId = () => useActiveItem(cardBackStore)
