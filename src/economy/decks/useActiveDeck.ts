import { useSyncExternalStore } from 'react'
import { DEFAULT_DECK_ID } from '../catalogues/deckCatalogue'
import { equipDeck, readActiveDeckId, subscribeToDecks } from './deckStore'

/** The deck that dresses the table, and the way to change it; follows other tabs too. */
export function useActiveDeck(): readonly [id: string, equip: (id: string) => boolean] {
  const id = useSyncExternalStore(subscribeToDecks, readActiveDeckId, () => DEFAULT_DECK_ID)
  return [id, equipDeck]
}
