import { readText, removeText, writeText } from './storage'

/** Passes a record from one page to the next in the same browser tab. The record can be read once. Never throws. */
export function createHandOff<T extends object>(key: string, isValid: (value: unknown) => value is T) {
  /** Holds the record in memory if storage is blocked. */
  let unsavedRecord: T | null = null
  return {
    stage(record: T | null | undefined): void {
      if (!record) return
      unsavedRecord = writeText(key, JSON.stringify(record), 'session') ? null : record
    },
    take(): T | null {
      const record = unsavedRecord
      unsavedRecord = null
      if (record) return record
      const text = readText(key, 'session')
      if (text === null || !removeText(key, 'session')) return null
      try {
        const record: unknown = JSON.parse(text)
        return isValid(record) ? record : null
      } catch {
        return null
      }
    },
  }
}
