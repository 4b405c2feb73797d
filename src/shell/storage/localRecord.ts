import { useSyncExternalStore } from 'react'
import * as v from 'valibot'
import { askText, readText, removeText, type StorageArea, writeText } from './storage'

/**
 * One record of the player's device: JSON under a key, a schema that repairs it field by field
 * (`v.fallback` on each field), a window event for those who listen, and the same news in other tabs.
 *
 *   const pacing = createLocalRecord({ key: 'velmora304.pacing.v1', schema: v.object({ mode: v.fallback(…) }), initial: () => ({…}) })
 *   pacing.read()                          never throws; the same object until something changes
 *   pacing.update((now) => ({ ...now }))   reads afresh, so that two tabs do not undo each other; false = not stored
 *   const now = useLocalRecord(pacing)
 *
 * A write that storage refuses still counts in this page, and the caller is told. A stored text that no
 * longer parses is kept beside the record (key + ".damaged") before anything takes its place, and one that
 * storage refuses to show is not written over.
 */
export type LocalRecord<T> = {
  readonly key: string
  read(): T
  write(next: T): boolean
  update(change: (now: T) => T): boolean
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
}

export function createLocalRecord<T>({ key, schema, initial, event, area = 'local' }: LocalRecordOptions<T>) {
  const listeners = new Set<() => void>()
  let seenText: string | null | undefined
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
    if (readText(`${key}.damaged`, area) === null) writeText(`${key}.damaged`, text, area)
    return initial()
  }

  function read(): T {
    const answer = askText(key, area)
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
    const stored = !refused && writeText(key, text, area)
    value = next
    if (stored) seenText = text
    announce()
    return stored
  }

  function clear(): boolean {
    const removed = removeText(key, area)
    value = undefined
    announce()
    return removed
  }

  if (typeof window !== 'undefined')
    window.addEventListener('storage', (news) => {
      if (news.key === key || news.key === null) announce()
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
