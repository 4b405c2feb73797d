import { useSyncExternalStore } from 'react'
import * as v from 'valibot'
import { playerKey } from './playerShelves'
import { askText, readText, removeText, type StorageArea, writeText } from './storage'

/**
 * One record of a player on this device: JSON under a key, a schema that repairs it field by field
 * (`v.fallback` on each field), a window event for those who listen, and the same news in other tabs.
 *
 *   const pacing = createLocalRecord({ key: 'velmora304.pacing.v1', schema: v.object({ mode: v.fallback(…) }), initial: () => ({…}) })
 *   pacing.read()                          never throws; the same object until something changes
 *   pacing.update((kept) => ({ ...kept }))   reads afresh, so that two tabs do not undo each other; false = not stored
 *   const kept = useLocalRecord(pacing)
 *
 * A write that storage refuses still counts in this page, and the caller is told. A stored text that no
 * longer parses is kept beside the record (key + ".damaged") before anything takes its place, and one that
 * storage refuses to show is not written over.
 *
 * A record belongs to whoever plays: another player of the device has their own. One `of: 'device'` is everybody's.
 */
export type LocalRecord<T> = {
  readonly key: string
  read(): T
  write(next: T): boolean
  update(change: (kept: T) => T): boolean
  /** Forgets the stored record; the next reading gives the initial one. */
  clear(): boolean
  subscribe(listener: () => void): () => void
}

export type LocalRecordOptions<T> = {
  key: string
  schema: v.GenericSchema<unknown, T>
  initial: () => T
  /** Window event raised after each change, in every tab; its detail is the new value. */
  event?: string
  area?: StorageArea
  /** Whose it is. The device's are settings and what it has explained once, nothing that somebody has earned or said. */
  of?: 'player' | 'device'
}

export function createLocalRecord<T>(options: LocalRecordOptions<T>) {
  const { key, schema, initial, event, area = 'local', of = 'player' } = options
  const place = () => (of === 'player' && area === 'local' ? playerKey(key) : key)
  const listeners = new Set<() => void>()
  let seenText: string | null | undefined
  let seenPlace = place()
  let value: T | undefined
  let refused = false

  function parse(text: string | null): T {
    if (text === null) return initial()
    try {
      const parsed = v.safeParse(schema, JSON.parse(text))
      if (parsed.success) return parsed.output
    } catch {
      // not JSON
    }
    const aside = `${place()}.damaged`
    if (readText(aside, area) === null) writeText(aside, text, area)
    return initial()
  }

  function read(): T {
    if (seenPlace !== place()) {
      seenPlace = place()
      value = undefined
    }
    const answer = askText(seenPlace, area)
    refused = answer === undefined
    if (refused && value !== undefined) return value
    const text = answer ?? null
    if (value === undefined || text !== seenText) {
      seenText = text
      value = parse(text)
    }
    return value
  }

  function announce() {
    for (const listener of [...listeners]) listener()
    if (event && typeof window !== 'undefined') window.dispatchEvent(new CustomEvent(event, { detail: read() }))
  }

  function write(next: T): boolean {
    read()
    const text = JSON.stringify(next)
    const stored = !refused && writeText(seenPlace, text, area)
    value = next
    if (stored) seenText = text
    announce()
    return stored
  }

  function clear(): boolean {
    const removed = removeText(place(), area)
    value = undefined
    announce()
    return removed
  }

  if (typeof window !== 'undefined')
    window.addEventListener('storage', (news) => {
      if (news.key === place() || news.key === null) announce()
    })

  const record: LocalRecord<T> = {
    key,
    read,
    write,
    update: (change) => write(change(read())),
    clear,
    subscribe(listener) {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
  }
  return record
}

export function useLocalRecord<T>(record: LocalRecord<T>): T {
  return useSyncExternalStore(record.subscribe, record.read, record.read)
}
