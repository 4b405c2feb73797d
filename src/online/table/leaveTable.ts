type Ask = (path: string) => void

let asking: Ask | null = null

/** The page of a running match calls this, so that nobody leaves the others without a question. The answer ends it. */
export function guardTable(ask: Ask): () => void {
  asking = ask
  return () => {
    if (asking === ask) asking = null
  }
}

/**
 * What lies over every page and leads somewhere else, such as an invitation, asks here first. True when a table questions
 * its player and goes there itself; false when the way is free.
 */
export function leaveTableFor(path: string): boolean {
  asking?.(path)
  return asking !== null
}
