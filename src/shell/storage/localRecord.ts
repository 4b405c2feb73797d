import * as v from 'valibot'
import { isRecord } from '../backend/isRecord'
import { notifyListeners } from '../hooks/notifyListeners'
import { useStore } from '../hooks/store'
import { readText, removeText, type StorageArea, tryReadText, writeText } from './storage'
import { playerKey } from './storageNamespaces'

/**
 * A record in the device's storage, saved as JSON. The schema repairs invalid fields (`v.fallback` on each field).
 * Changes notify listeners in all tabs.
 *
 *   const pacing = createLocalRecord({ key: 'velmora304.pacing.v1', schema: v.object({ mode: v.fallback(…) }), initial: () => ({…}) })
 *   pacing.read()                              never throws; returns the same object until the record changes
 *   pacing.update((saved) => ({ ...saved }))   reads the latest value first, so that tabs do not overwrite each other;
 *                                              keeps fields that only a newer version knows; returns false if not saved
 *   const saved = useLocalRecord(pacing)
 *
 * If storage rejects a write, the new value is still used until the page is closed, and the call returns false. Invalid
 * JSON is copied to `${key}.damaged` before it is replaced. While the browser blocks reading, nothing is overwritten.
 *
 * Each player of the device has their own record, unless the record belongs to the device.
 */
export type LocalRecord<T> = {
  readonly key: string
  read(): T
  write(next: T): boolean
  update(change: (current: T) => T): boolean
  /** Deletes the saved record. The next `read` returns the initial value. */
  clear(): boolean
  subscribe(listener: () => void): () => void
}

export type LocalRecordOptions<T> = {
  key: string
  schema: v.GenericSchema<unknown, T>
  initial: () => T
  /** Name of a window event that is dispatched after each change in every tab. Its `detail` is the new value. */
  event?: string
  area?: StorageArea
  /**
   * Owner of the record. Use "device" only for device settings and for hints that were already shown, never for
   * anything that a player has earned or chosen in the game.
   */
  owner?: 'player' | 'device'
}

export function createLocalRecord<T>(options: LocalRecordOptions<T>) {
  const { key, schema, initial, event, area = 'local', owner = 'player' } = options
  const currentKey = () => (owner === 'player' && area === 'local' ? playerKey(key) : key)
  const listeners = new Set<() => void>()
  let lastText: string | null | undefined
  let lastKey = currentKey()
  let value: T | undefined
  let isStorageUnreadable = false
  /** Saved fields that the schema drops, because a newer version of the page has added them in another tab. */
  let newerFields: object = {}

  function parse(text: string | null): T {
    newerFields = {}
    if (text === null) return initial()
    try {
      const stored: unknown = JSON.parse(text)
      const parsed = v.safeParse(schema, stored)
      if (parsed.success) {
        newerFields = fieldsOnlyIn(stored, parsed.output)
        return parsed.output
      }
    } catch {
      // The stored text is not valid JSON.
    }
    const damagedKey = `${currentKey()}.damaged`
    if (readText(damagedKey, area) === null) writeText(damagedKey, text, area)
    return initial()
  }

  function read(): T {
    if (lastKey !== currentKey()) {
      lastKey = currentKey()
      value = undefined
    }
    const storedText = tryReadText(lastKey, area)
    isStorageUnreadable = storedText === undefined
    if (isStorageUnreadable && value !== undefined) return value
    const text = storedText ?? null
    if (value === undefined || text !== lastText) {
      lastText = text
      value = parse(text)
    }
    return value
  }

  function announce() {
    notifyListeners(listeners)
    if (event && typeof window !== 'undefined') window.dispatchEvent(new CustomEvent(event, { detail: read() }))
  }

  function write(next: T, otherFields: object = {}): boolean {
    read()
    const text = JSON.stringify(isRecord(next) ? { ...otherFields, ...next } : next)
    const stored = !isStorageUnreadable && writeText(lastKey, text, area)
    value = next
    newerFields = otherFields
    if (stored) lastText = text
    announce()
    return stored
  }

  function clear(): boolean {
    const removed = removeText(currentKey(), area)
    value = undefined
    announce()
    return removed
  }

  if (typeof window !== 'undefined')
    window.addEventListener('storage', (storageEvent) => {
      if (storageEvent.key === currentKey() || storageEvent.key === null) announce()
    })

  const record: LocalRecord<T> = {
    key,
    read,
    write: (next) => write(next),
    update: (change) => write(change(read()), newerFields),
    clear,
    subscribe(listener) {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
  }
  return record
}

const fieldsOnlyIn = (stored: unknown, known: unknown): object =>
  isRecord(stored) && isRecord(known)
    ? Object.fromEntries(Object.entries(stored).filter(([name]) => !(name in known)))
    : {}

export function useLocalRecord<T>(record: LocalRecord<T>): T {
  return useStore(record)
}
