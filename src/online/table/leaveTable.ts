type Ask = (path: string) => void

let asking: Ask | null = null

/** For the page of a running match, which others would be left alone at. The answer ends it. */
export function guardTable(ask: Ask): () => void {
  asking = ask
  return () => {
    if (asking === ask) asking = null
  }
}

/**
 * For what lies over every page and leads somewhere else, such as an invitation. True when a table asks its player first
 * and goes there itself; false when the way is free.
 */
export function leaveTableFor(path: string): boolean {
  asking?.(path)
  return asking !== null
}
