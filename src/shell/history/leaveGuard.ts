import { isPhoneApp } from '../device/bridge'
import { notifyListeners } from '../hooks/notifyListeners'

type LeaveGuard = (path: string) => void

let leaveGuard: LeaveGuard | null = null

/**
 * Registers a function that asks for confirmation before the player leaves a running match. Until it is removed, the
 * browser also asks before it reloads or closes the page. Returns a function that removes the registered one.
 */
export function setLeaveGuard(guard: LeaveGuard): () => void {
  const askBeforeUnload = (event: BeforeUnloadEvent) => {
    event.preventDefault()
    // Some browsers ask only if there is a value. They do not show it.
    event.returnValue = true
  }
  leaveGuard = guard
  // In the phone app, players cannot reload or close the page.
  if (!isPhoneApp()) window.addEventListener('beforeunload', askBeforeUnload)
  return () => {
    window.removeEventListener('beforeunload', askBeforeUnload)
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

const destinationListeners = new Set<(path: string) => void>()

/**
 * Calls `listener` when a page is no longer worth leaving a match for, such as the table of an invite that has closed. A
 * question about this page should then disappear. Returns a function that removes the listener.
 */
export function onDestinationGone(listener: (path: string) => void): () => void {
  destinationListeners.add(listener)
  return () => void destinationListeners.delete(listener)
}

export const reportDestinationGone = (path: string): void => notifyListeners(destinationListeners, path)
