import * as v from 'valibot'
import { readText, writeText } from '../../shell/storage/storage'
import { DECK_CATALOG, DEFAULT_DECK_ID, isCatalogueDeckId } from '../catalogues/deckCatalogue'

const ACTIVE_DECK_KEY = 'velmora304.activeDeckId.v1'
const OWNED_DECKS_KEY = 'velmora304.ownedDeckIds.v1'

/** Window event after every equipped or unlocked deck. */
export const DECKS_CHANGED_EVENT = 'velmora304-active-deck-changed'

const starterIds = DECK_CATALOG.filter((deck) => deck.defaultUnlocked).map((deck) => deck.id)

const StoredIds = v.pipe(
  v.string(),
  v.parseJson(),
  v.array(v.unknown()),
  v.transform((ids) => ids.filter(isCatalogueDeckId)),
)

export function readActiveDeckId(): string {
  const id = readText(ACTIVE_DECK_KEY)
  return isCatalogueDeckId(id) ? id : DEFAULT_DECK_ID
}

/** The stored text behind the owned decks: the same until they change. */
export function readOwnedDecksText(): string | null {
  return readText(OWNED_DECKS_KEY)
}

export function readOwnedDeckIds(): ReadonlySet<string> {
  const stored = v.safeParse(StoredIds, readOwnedDecksText())
  return new Set([...starterIds, ...(stored.success ? stored.output : [])])
}

export function isDeckOwned(id: string): boolean {
  return readOwnedDeckIds().has(id)
}

/** False when the deck is unknown or not owned, or when the device refuses to store the choice. */
export function equipDeck(id: string): boolean {
  if (!isDeckOwned(id) || !writeText(ACTIVE_DECK_KEY, id)) return false
  announce()
  return true
}

/** Adds a deck to the owned ones without equipping it; false when nothing was added or stored. */
export function unlockDeck(id: string): boolean {
  if (!isCatalogueDeckId(id)) return false
  const owned = readOwnedDeckIds()
  if (owned.has(id) || !writeText(OWNED_DECKS_KEY, JSON.stringify([...owned, id]))) return false
  announce()
  return true
}

export function subscribeToDecks(listener: () => void): () => void {
  window.addEventListener(DECKS_CHANGED_EVENT, listener)
  window.addEventListener('storage', listener)
  return () => {
    window.removeEventListener(DECKS_CHANGED_EVENT, listener)
    window.removeEventListener('storage', listener)
  }
}

function announce() {
  if (typeof window !== 'undefined') window.dispatchEvent(new Event(DECKS_CHANGED_EVENT))
}
