/** One entry for each open overlay. The matches on this device are paused while there is any. */
const covers = new Set<symbol>()
const listeners = new Set<() => void>()

/** Pauses the matches on this device until the returned function is called. */
export function coverTable(): () => void {
  const cover = Symbol('cover')
  const tell = () => {
    for (const listener of listeners) listener()
  }
  covers.add(cover)
  tell()
  return () => {
    covers.delete(cover)
    tell()
  }
}

export const isTableCovered = () => covers.size > 0

/** Calls `listener` whenever an overlay is added or removed. */
export function hearOfCovers(listener: () => void): () => void {
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
  }
}
