import { readText, removeText, writeText } from './storage'

/** A record that one page leaves for the next in the same tab. Taken once; never throws. */
export function createHandOff<T extends object>(key: string, isValid: (value: unknown) => value is T) {
  /** Where storage is refused: it then lives as long as the page. */
  let held: T | null = null
  return {
    stage(record: T | null | undefined): void {
      if (!record) return
      held = writeText(key, JSON.stringify(record), 'session') ? null : record
    },
    take(): T | null {
      const record = held
      held = null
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
