import { useSyncExternalStore } from 'react'
import * as v from 'valibot'
import { createLocalRecord } from './localRecord'
import { playerKey } from './playerShelves'
import { readText, writeText } from './storage'

type OwnershipOptions = {
  /** Stored as plain text. */
  readonly activeKey: string
  /** Stored as a list of ids. */
  readonly ownedKey: string
  /** Window event after every change, for screens that stand outside of the page's components. */
  readonly event: string
  readonly isKnown: (id: unknown) => id is string
  /** Owned on every device, listed or not. */
  readonly givenIds: readonly string[]
  readonly defaultId: string
}

/** Things of one kind that a player owns on this device, one of them in use. */
export type OwnershipStore = ReturnType<typeof createOwnershipStore>

export function createOwnershipStore({ activeKey, ownedKey, event, isKnown, givenIds, defaultId }: OwnershipOptions) {
  const listed = createLocalRecord<readonly string[]>({
    key: ownedKey,
    schema: v.pipe(
      v.array(v.unknown()),
      v.transform((ids) => ids.filter(isKnown)),
    ),
    initial: () => [],
  })
  let seen: readonly string[] | undefined
  let owned: ReadonlySet<string> = new Set(givenIds)

  /** The same set until something changes. */
  function readOwned(): ReadonlySet<string> {
    const ids = listed.read()
    if (ids !== seen) {
      seen = ids
      owned = new Set([...givenIds, ...ids])
    }
    return owned
  }

  function readActive(): string {
    const id = readText(playerKey(activeKey))
    return isKnown(id) ? id : defaultId
  }

  const isOwned = (id: string): boolean => readOwned().has(id)

  /** False when the thing is unknown or not owned, or when the device refuses to store the choice. */
  function equip(id: string): boolean {
    if (!isOwned(id) || !writeText(playerKey(activeKey), id)) return false
    announce()
    return true
  }

  /** Adds a thing without putting it to use; false when nothing was added. */
  function unlock(id: string): boolean {
    if (!isKnown(id) || isOwned(id)) return false
    const before = listed.read()
    if (!listed.write([...readOwned(), id])) {
      // what would be gone with the page must not look bought
      listed.write(before)
      return false
    }
    announce()
    return true
  }

  /** Somebody else's word takes the place of the device's. */
  function replace(ownedIds: readonly string[], activeId: string | null): void {
    listed.write(ownedIds.filter((id) => isKnown(id) && !givenIds.includes(id)))
    writeText(playerKey(activeKey), isKnown(activeId) && isOwned(activeId) ? activeId : defaultId)
    announce()
  }

  function subscribe(listener: () => void): () => void {
    window.addEventListener(event, listener)
    window.addEventListener('storage', listener)
    return () => {
      window.removeEventListener(event, listener)
      window.removeEventListener('storage', listener)
    }
  }

  function announce() {
    if (typeof window !== 'undefined') window.dispatchEvent(new Event(event))
  }

  return { readActive, readOwned, isOwned, equip, unlock, replace, subscribe }
}

/** The thing in use, and the way to change it; follows other screens and tabs. */
export function useActiveItem(store: OwnershipStore): readonly [id: string, equip: (id: string) => boolean] {
  return [useSyncExternalStore(store.subscribe, store.readActive, store.readActive), store.equip]
}

export function useOwnedItems(
  store: OwnershipStore,
): readonly [ids: ReadonlySet<string>, unlock: (id: string) => boolean] {
  return [useSyncExternalStore(store.subscribe, store.readOwned, store.readOwned), store.unlock]
}
