import { getBackendClient } from '../../shell/backend/backend'
import { useBackendCall } from '../../shell/backend/useBackendCall'
import { guestDisplayName, loadOrCreateGuestIdentity } from '../guest/guestIdentity'
import { type AuthUser, hasChosenName } from '../session/authUser'
import { useAuth } from '../session/useAuth'

/**
 * Loads the account again, because the player may have chosen the name on another device. If the account has no public
 * name yet, it gets the guest's.
 */
async function preparePublicName() {
  const { auth } = getBackendClient()
  // An update without changes returns the current account, and the client stores it in the session.
  let result = await auth.updateUser({ data: {} })
  const { chosen_name, interim_name } = result.data.user?.user_metadata ?? {}
  if (!result.error && !chosen_name && !interim_name) {
    const guestName = guestDisplayName(loadOrCreateGuestIdentity())
    result = await auth.updateUser({ data: { interim_name: guestName } })
  }
  const { error } = result
  return error ? ({ ok: false, reason: 'network', error } as const) : ({ ok: true, value: undefined } as const)
}

/** Returns the signed-in player if the account's name still has to be chosen. */
export function useNameQuestion(): AuthUser | null {
  const { status, user } = useAuth()
  const unnamedUser = status === 'authenticated' && user && !hasChosenName(user) ? user : null
  const { kind } = useBackendCall(unnamedUser?.id ?? null, preparePublicName)
  return kind === 'ready' ? unnamedUser : null
}
