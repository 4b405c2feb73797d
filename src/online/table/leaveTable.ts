type Ask = (path: string) => void

let asking: Ask | null = null

/**
 * Registers a function that asks for confirmation before a running match is left. Returns the function that removes it.
 */
export function guardTable(ask: Ask): () => void {
  asking = ask
  return () => {
    if (asking === ask) asking = null
  }
}

/**
 * Call this before navigating away from a global overlay, such as an invite. Returns true if the table asks for
 * confirmation and then navigates itself; false if the caller can navigate.
 */
export function leaveTableFor(path: string): boolean {
  asking?.(path)
  return asking !== null
}
