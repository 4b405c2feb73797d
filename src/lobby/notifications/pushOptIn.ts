import { authStore } from '../../accounts/session/useAuth'
import { notificationRecord, patchNotificationRecord, setMasterEnabled } from './notificationPrefsStore'
import { isOptedIn, transitionNotificationState } from './notificationState'
import { canReceivePush, obtainPushRegistration, type PushOutcome } from './obtainPushRegistration'
import { registerNotificationToken, revokeNotificationToken } from './pushTokens'

/** Asks the phone and tells the backend. It goes on although the screen that began it is gone. */
async function askPhone(mayPrompt: boolean): Promise<PushOutcome['kind']> {
  const outcome = await obtainPushRegistration(mayPrompt)
  const { state } = notificationRecord.read()
  if (outcome.kind === 'refused' && state !== 'system_blocked') patchNotificationRecord({ state: 'system_denied' })
  if (outcome.kind !== 'registered') return outcome.kind
  const { preferences } = patchNotificationRecord({ state: 'system_granted' })
  const { user } = authStore.getSnapshot()
  // Both may have changed while the phone was thinking.
  if (user && preferences.masterEnabled) await registerNotificationToken(outcome.registration, user.id)
  return outcome.kind
}

/** The player has read what notifications are for, and wants them. */
export function optIn(): Promise<PushOutcome['kind']> {
  const { state } = notificationRecord.read()
  patchNotificationRecord({ state: transitionNotificationState(state, 'userOptedIn') })
  setMasterEnabled(true)
  return askPhone(true)
}

/** "Maybe later": the player may be offered them again. */
export function defer() {
  const { state } = notificationRecord.read()
  patchNotificationRecord({ state: transitionNotificationState(state, 'userDeferred') })
}

/** The switch for a player who has agreed before. */
export async function setNotifications(on: boolean) {
  setMasterEnabled(on)
  if (on) await askPhone(false)
  else await revokeNotificationToken()
}

/** Revokes the token that the backend still has when notifications were switched off without a connection. */
export async function revokeLeftToken() {
  if (!notificationRecord.read().preferences.masterEnabled) await revokeNotificationToken()
}

/** A page that was closed over the explanation counts as "Maybe later". */
export function closeLeftExplanation() {
  if (notificationRecord.read().state === 'explained_shown') defer()
}

/**
 * At each start and sign-in: a new token or person is registered, an interrupted request goes on, and whoever has
 * allowed notifications in the phone's settings meanwhile gets them.
 */
export async function keepNotifications() {
  const { state, preferences } = notificationRecord.read()
  if (!preferences.masterEnabled) await revokeLeftToken()
  else if (canReceivePush()) await askPhone(isOptedIn(state))
}
