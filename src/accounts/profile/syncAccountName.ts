import { getBackendClient } from '../../shell/backend/backend'
import { authStore } from '../session/authStore'
import { publicNameOf } from '../session/authUser'

/**
 * The public name for which the account was last loaded again. A name that the backend has shortened always differs
 * from the name in the session, so without this check the account would be loaded again and again.
 */
let checkedName: string | undefined

/**
 * Loads the account again if its public name differs from the name in the session. The player has then changed the name
 * on another device, or the response to the change was lost.
 */
export function syncAccountName(userId: string, publicName: unknown): void {
  const { user } = authStore.getSnapshot()
  if (typeof publicName !== 'string' || user?.id !== userId) return
  if (publicName === checkedName) return
  checkedName = publicName
  if (publicName === publicNameOf(user)) return
  const checkAgain = () => {
    checkedName = undefined
  }
  // An update without changes returns the current account, and the client stores it in the session.
  getBackendClient()
    .auth.updateUser({ data: {} })
    .then(({ error }) => error && checkAgain(), checkAgain)
}
