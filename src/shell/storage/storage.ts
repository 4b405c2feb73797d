export type StorageArea = 'local' | 'session'

function areaOf(area: StorageArea): Storage | undefined {
  try {
    return area === 'local' ? globalThis.localStorage : globalThis.sessionStorage
  } catch {
    // a browser that forbids storage throws on the mere mention of it
    return undefined
  }
}

/** The stored text, null when there is none, undefined when storage refuses to tell. Never throws. */
export function askText(key: string, area: StorageArea = 'local'): string | null | undefined {
  try {
    return areaOf(area)?.getItem(key)
  } catch {
    return undefined
  }
}

/** The stored text, or null when there is none or storage is forbidden. Never throws. */
export function readText(key: string, area: StorageArea = 'local'): string | null {
  return askText(key, area) ?? null
}

/** Whether the text is stored now. */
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
