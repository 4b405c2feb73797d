/** What lies over the table while its player does something else. */
const covers = new Set<symbol>()
const listeners = new Set<() => void>()

/** Lets the matches of this device wait until the answer is called. */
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

/** A match hears by this of each cover that comes or goes. */
export function hearOfCovers(listener: () => void): () => void {
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
  }
}
