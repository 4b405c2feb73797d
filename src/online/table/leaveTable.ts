type LeaveGuard = (path: string) => void

let leaveGuard: LeaveGuard | null = null

/**
 * Registers a function that asks for confirmation before a running match is left. Returns the function that removes it.
 */
export function setLeaveGuard(guard: LeaveGuard): () => void {
  leaveGuard = guard
  return () => {
    if (leaveGuard === guard) leaveGuard = null
  }
}

/**
 * Call this before navigating away from a global overlay, such as an invite. Returns true if the table asks for
 * confirmation and then navigates itself; false if the caller can navigate.
 */
export function confirmBeforeLeaving(path: string): boolean {
  leaveGuard?.(path)
  return leaveGuard !== null
}
