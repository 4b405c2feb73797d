import { DECK_CATALOG } from '../catalogues/deckCatalogue'
import { loadProgressionState, saveProgressionState } from '../progression/progressionRecord'
import { isDeckOwned, unlockDeck } from './deckStore'

export type DeckPurchase =
  | { readonly ok: true; readonly spent: number }
  | { readonly ok: false; readonly reason: 'unknown_deck' | 'already_owned' | 'insufficient_coins' | 'not_stored' }

/** Pays with the coins of the player's progress, and only for a deck that the device has stored. */
export function buyDeck(id: string): DeckPurchase {
  const deck = DECK_CATALOG.find((each) => each.id === id)
  if (!deck) return { ok: false, reason: 'unknown_deck' }
  if (isDeckOwned(id)) return { ok: false, reason: 'already_owned' }
  const state = loadProgressionState()
  const spent = deck.unlockCoins
  if (state.velmoraCoins < spent) return { ok: false, reason: 'insufficient_coins' }
  if (!unlockDeck(id)) return { ok: false, reason: 'not_stored' }
  saveProgressionState({ ...state, velmoraCoins: state.velmoraCoins - spent })
  return { ok: true, spent }
}
