import { getBackendClient } from '../../shell/backend/backend'
import { useBackendCall } from '../../shell/backend/useBackendCall'
import { withTimeout } from '../../shell/backend/withTimeout'
import { guestDisplayName, loadOrCreateGuestIdentity } from '../guest/guestIdentity'
import { type AuthUser, hasChosenName } from '../session/authUser'
import { useAuth } from '../session/useAuth'
import { canAskForName } from './useIsNameQuestionDue'

const TIMEOUT_MS = 10_000

/**
 * Loads the account again, because the player may have chosen the name on another device. If the account has no public
 * name yet, it gets the guest's.
 */
async function loadAccount() {
  const { auth } = getBackendClient()
  // An update without changes returns the current account, and the client stores it in the session.
  const { data, error } = await auth.updateUser({ data: {} })
  if (error) throw error
  const { chosen_name, interim_name } = data.user.user_metadata
  if (chosen_name || interim_name) return
  const guestName = guestDisplayName(loadOrCreateGuestIdentity())
  const result = await auth.updateUser({ data: { interim_name: guestName } })
  if (result.error) throw result.error
}

async function preparePublicName() {
  try {
    await withTimeout(TIMEOUT_MS, loadAccount())
    return { ok: true, value: undefined } as const
  } catch (thrown) {
    // The lobby's greetings no longer wait for the question, which appears after the next successful request.
    canAskForName.write(false)
    return { ok: false, reason: 'network', error: { message: String(thrown) } } as const
  }
}

/** Returns the signed-in player if the account's name still has to be chosen. */
export function useNameQuestion(): AuthUser | null {
  const { status, user } = useAuth()
  const unnamedUser = status === 'authenticated' && user && !hasChosenName(user) ? user : null
  const { kind } = useBackendCall(unnamedUser?.id ?? null, preparePublicName)
  return kind === 'ready' ? unnamedUser : null
}
