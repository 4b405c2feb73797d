import { DECK_CATALOG } from '../catalogues/deckCatalogue'
import { loadProgressionState, saveProgressionState } from '../progression/progressionRecord'
import { isDeckOwned, unlockDeck } from './deckStore'

export type DeckPurchase =
  | { readonly ok: true; readonly spent: number }
  | { readonly ok: false; readonly reason: 'unknown_deck' | 'already_owned' | 'insufficient_coins' | 'not_stored' }

/** Buys a deck with the coins on this device. They are spent only if the purchased deck could be stored. */
export function buyDeck(id: string): DeckPurchase {
  const deck = DECK_CATALOG.find((item) => item.id === id)
  if (!deck) return { ok: false, reason: 'unknown_deck' }
  if (isDeckOwned(id)) return { ok: false, reason: 'already_owned' }
  const state = loadProgressionState()
  const spent = deck.unlockCoins
  if (state.velmoraCoins < spent) return { ok: false, reason: 'insufficient_coins' }
  if (!unlockDeck(id)) return { ok: false, reason: 'not_stored' }
  saveProgressionState({ ...state, velmoraCoins: state.velmoraCoins - spent })
  return { ok: true, spent }
}
