export type StorageArea = 'local' | 'session'

function areaOf(area: StorageArea): Storage | undefined {
  try {
    return area === 'local' ? globalThis.localStorage : globalThis.sessionStorage
  } catch {
    // If storage is blocked, browsers throw an error as soon as the `localStorage` or `sessionStorage` property is
    // read.
    return undefined
  }
}

/** Returns the stored text, null if there is none, or undefined if storage cannot be read. Never throws. */
export function tryReadText(key: string, area: StorageArea = 'local'): string | null | undefined {
  try {
    return areaOf(area)?.getItem(key)
  } catch {
    return undefined
  }
}

/** Returns the stored text, or null if there is none or storage is blocked. Never throws. */
export function readText(key: string, area: StorageArea = 'local'): string | null {
  return tryReadText(key, area) ?? null
}

/** Returns whether the text was saved. */
export function writeText(key: string, text: string, area: StorageArea = 'local'): boolean {
  try {
    const storage = areaOf(area)
    storage?.setItem(key, text)
    return storage !== undefined
  } catch {
    return false
  }
}

export function removeText(key: string, area: StorageArea = 'local'): boolean {
  try {
    areaOf(area)?.removeItem(key)
    return true
  } catch {
    return false
  }
}
