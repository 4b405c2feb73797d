import * as v from 'valibot'
import { createLocalRecord } from '../shell/storage/localRecord'
import { readText, writeText } from '../shell/storage/storage'
import { cardBackCatalog, DEFAULT_CARD_BACK_ID, isCatalogueCardBackId } from './cardBackCatalogue'

export const ACTIVE_CARD_BACK_KEY = 'velmora304.activeCardBackId.v1'

/** Window event after every change of the active or the owned backs. */
export const CARD_BACKS_CHANGED_EVENT = 'velmora304-active-card-back-changed'

const starterIds = cardBackCatalog.filter((record) => record.rarity === 'starter').map((record) => record.id)

/** Backs bought on this device or reported by the server; starters belong to everyone, listed or not. */
const boughtCardBacks = createLocalRecord<readonly string[]>({
  key: 'velmora304.ownedCardBackIds.v1',
  schema: v.pipe(
    v.array(v.unknown()),
    v.transform((ids) => ids.filter(isCatalogueCardBackId)),
  ),
  initial: () => [],
})

export function readActiveCardBackId(): string {
  const id = readText(ACTIVE_CARD_BACK_KEY)
  return isCatalogueCardBackId(id) ? id : DEFAULT_CARD_BACK_ID
}

/** The same list until something changes. */
export function readBoughtCardBackIds(): readonly string[] {
  return boughtCardBacks.read()
}

export function readOwnedCardBackIds(): ReadonlySet<string> {
  return new Set([...starterIds, ...boughtCardBacks.read()])
}

export function isCardBackOwned(id: string): boolean {
  return readOwnedCardBackIds().has(id)
}

/** False when the back is unknown or not owned, or when the device refuses to store the choice. */
export function equipCardBackLocally(id: string): boolean {
  if (!isCatalogueCardBackId(id) || !isCardBackOwned(id)) return false
  if (!writeText(ACTIVE_CARD_BACK_KEY, id)) return false
  announce()
  return true
}

/** Adds a back to the owned ones without equipping it; false when nothing was added or stored. */
export function unlockCardBackLocally(id: string): boolean {
  if (!isCatalogueCardBackId(id) || isCardBackOwned(id)) return false
  const stored = boughtCardBacks.write([...readOwnedCardBackIds(), id])
  announce()
  return stored
}

/** The server's word replaces the device's. */
export function syncCardBacksFromServer(server: {
  readonly ownedIds: readonly string[]
  readonly equippedId: string | null
}): void {
  boughtCardBacks.write(server.ownedIds.filter((id) => isCatalogueCardBackId(id) && !starterIds.includes(id)))
  writeText(ACTIVE_CARD_BACK_KEY, isCatalogueCardBackId(server.equippedId) ? server.equippedId : DEFAULT_CARD_BACK_ID)
  announce()
}

export function subscribeToCardBacks(listener: () => void): () => void {
  window.addEventListener(CARD_BACKS_CHANGED_EVENT, listener)
  window.addEventListener('storage', listener)
  return () => {
    window.removeEventListener(CARD_BACKS_CHANGED_EVENT, listener)
    window.removeEventListener('storage', listener)
  }
}

function announce() {
  if (typeof window !== 'undefined') window.dispatchEvent(new Event(CARD_BACKS_CHANGED_EVENT))
}
