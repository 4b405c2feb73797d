import { useSyncExternalStore } from 'react'
import { DEFAULT_CARD_BACK_ID } from './cardBackCatalogue'
import { equipCardBackLocally, readActiveCardBackId, subscribeToCardBacks } from './cardBackStore'

/** The back on every closed card, and the way to change it; follows other tabs too. */
export function useActiveCardBackId(): readonly [id: string, equip: (id: string) => boolean] {
  const id = useSyncExternalStore(subscribeToCardBacks, readActiveCardBackId, () => DEFAULT_CARD_BACK_ID)
  return [id, equipCardBackLocally]
}
