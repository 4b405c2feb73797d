import { useSyncExternalStore } from 'react'
import * as v from 'valibot'
import { createLocalRecord } from './localRecord'
import { readText, writeText } from './storage'
import { playerKey } from './storageNamespaces'

type OwnershipOptions = {
  /** Storage key of the equipped item's id. */
  readonly activeKey: string
  /** Storage key of the list of owned ids. */
  readonly ownedKey: string
  /** Name of a window event that is dispatched after each change, for code outside React. */
  readonly event: string
  readonly isKnown: (id: unknown) => id is string
  /** Items that every player owns. */
  readonly defaultIds: readonly string[]
  readonly defaultId: string
}

/** Items of one kind, such as decks, that the player owns on this device. One of them is equipped. */
export type OwnershipStore = ReturnType<typeof createOwnershipStore>

export function createOwnershipStore({ activeKey, ownedKey, event, isKnown, defaultIds, defaultId }: OwnershipOptions) {
  // May contain items that only a newer version knows, which the player has bought in another tab.
  const ownedIdsRecord = createLocalRecord<readonly unknown[]>({
    key: ownedKey,
    schema: v.array(v.unknown()),
    initial: () => [],
  })
  let lastReadIds: readonly unknown[] | undefined
  let owned: ReadonlySet<string> = new Set(defaultIds)

  /** Returns the ids of the owned items. The returned object stays the same until they change. */
  function readOwned(): ReadonlySet<string> {
    const ids = ownedIdsRecord.read()
    if (ids !== lastReadIds) {
      lastReadIds = ids
      owned = new Set([...defaultIds, ...ids.filter(isKnown)])
    }
    return owned
  }

  function readActive(): string {
    const id = readText(playerKey(activeKey))
    return isKnown(id) ? id : defaultId
  }

  const isOwned = (id: string): boolean => readOwned().has(id)

  /** Returns false if the item is unknown or not owned, or if the choice could not be saved. */
  function equip(id: string): boolean {
    if (!isOwned(id) || !writeText(playerKey(activeKey), id)) return false
    dispatchChange()
    return true
  }

  /** Adds an item without equipping it. Returns false if nothing was added. */
  function unlock(id: string): boolean {
    if (!isKnown(id) || isOwned(id)) return false
    const before = ownedIdsRecord.read()
    if (!ownedIdsRecord.update((ids) => [...new Set([...ids, ...readOwned(), id])])) {
      // An item that could not be saved would be lost after a reload, so it must not look bought.
      ownedIdsRecord.write(before)
      return false
    }
    dispatchChange()
    return true
  }

  /** Replaces the owned and equipped items, for example with the account's data from the server. */
  function replace(ownedIds: readonly string[], activeId: string | null): void {
    ownedIdsRecord.update((ids) => [
      ...ids.filter((id) => !isKnown(id)),
      ...ownedIds.filter((id) => isKnown(id) && !defaultIds.includes(id)),
    ])
    writeText(playerKey(activeKey), isKnown(activeId) && isOwned(activeId) ? activeId : defaultId)
    dispatchChange()
  }

  function subscribe(listener: () => void): () => void {
    window.addEventListener(event, listener)
    window.addEventListener('storage', listener)
    return () => {
      window.removeEventListener(event, listener)
      window.removeEventListener('storage', listener)
    }
  }

  function dispatchChange() {
    if (typeof window !== 'undefined') window.dispatchEvent(new Event(event))
  }

  return { readActive, readOwned, isOwned, equip, unlock, replace, subscribe }
}

/**
 * Returns the equipped item and a function that equips another one. Updates after changes in other components and tabs.
 */
export function useActiveItem(store: OwnershipStore): readonly [id: string, equip: (id: string) => boolean] {
  return [useSyncExternalStore(store.subscribe, store.readActive, store.readActive), store.equip]
}

export function useOwnedItems(
  store: OwnershipStore,
): readonly [ids: ReadonlySet<string>, unlock: (id: string) => boolean] {
  return [useSyncExternalStore(store.subscribe, store.readOwned, store.readOwned), store.unlock]
}
