type LeaveGuard = (path: string) => void

let leaveGuard: LeaveGuard | null = null

/**
 * Registers a function that asks for confirmation before the player leaves a running match. Returns a function that
 * removes the registered one.
 */
export function setLeaveGuard(guard: LeaveGuard): () => void {
  leaveGuard = guard
  return () => {
    if (leaveGuard === guard) leaveGuard = null
  }
}

/**
 * Call this before a global overlay, such as an invite, opens another page. If it returns true, the table asks for
 * confirmation and opens the page itself. If it returns false, the caller opens the page. `Link` and `useOpenPage` call
 * it, too.
 */
export function confirmBeforeLeaving(path: string): boolean {
  leaveGuard?.(path)
  return leaveGuard !== null
}
