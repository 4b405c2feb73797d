import { getBackendClient, onceClientLoaded } from '../../shell/backend/backend'
import { onSessionOver } from '../../shell/backend/sessionEvents'
import { notifyListeners } from '../../shell/hooks/notifyListeners'
import { accountNotice } from './accountNotice'
import { createAuthStore } from './createAuthStore'
import { isSurelySignedOut } from './isSurelySignedOut'
import { unsavedGuestDetails } from './signUp'
import { forgetTabRecords, whenStored } from './storedSession'
import { switchPlayerRecords } from './switchPlayerRecords'

const signOutListeners = new Set<() => void>()

/**
 * Calls `listener` when the session ends, possibly twice. Use this to clear cached data of the player; session storage
 * is cleared automatically. Returns a function that removes the listener.
 */
export function onSignOut(listener: () => void): () => void {
  signOutListeners.add(listener)
  return () => signOutListeners.delete(listener)
}

const signOutTasks = new Set<() => Promise<unknown>>()

/**
 * Adds a request that must be sent before the session ends. A sign-out waits for it, with a short timeout. Returns a
 * function that removes the request.
 */
export function beforeSignOut(task: () => Promise<unknown>): () => void {
  signOutTasks.add(task)
  return () => signOutTasks.delete(task)
}

export const authStore = createAuthStore({
  getClient: () => getBackendClient().auth,
  onceClientLoaded: () => onceClientLoaded(),
  isSurelySignedOut,
  whenStored,
  onPlayerChange(user) {
    // Only a sign-in removes the message about the previous session. When a session ends, this message may already be
    // visible and has to stay.
    if (user) accountNotice.dismiss()
    switchPlayerRecords(user)
    const data = user && unsavedGuestDetails(user)
    // Saves the guest's data in the new account. If the request fails, it is repeated at the next sign-in.
    if (data)
      getBackendClient()
        .auth.updateUser({ data })
        .catch(() => {})
  },
  beforeSignOut: () => Promise.allSettled([...signOutTasks].map(async (task) => task())),
  onSessionLost: () => accountNotice.show({ kind: 'signed-out' }),
  onSignOut() {
    forgetTabRecords()
    notifyListeners(signOutListeners)
  },
})

onSessionOver(authStore.loseSession)
