import { authStore } from '../../accounts/session/authStore'
import { notificationRecord, patchNotificationRecord, setNotificationsEnabled } from './notificationPrefsStore'
import { isOptedIn, transitionNotificationState } from './notificationState'
import { canReceivePush, obtainPushRegistration, type PushOutcome } from './obtainPushRegistration'
import { readLastPushToken, registerNotificationToken, revokeNotificationToken } from './pushTokens'

/** Requests the push permission and registers the device. Continues after the calling component is unmounted. */
async function requestPushPermission(mayPrompt: boolean): Promise<PushOutcome['kind']> {
  const outcome = await obtainPushRegistration(mayPrompt)
  const { state } = notificationRecord.read()
  if (outcome.kind === 'refused' && state !== 'system_blocked') patchNotificationRecord({ state: 'system_denied' })
  // Android and some browsers withdraw the permission of pages and apps that were not used for months.
  if (outcome.kind === 'undecided' && state === 'system_granted') patchNotificationRecord({ state: 'user_deferred' })
  if (outcome.kind !== 'registered') return outcome.kind
  const { preferences } = patchNotificationRecord({ state: 'system_granted' })
  const { user } = authStore.getSnapshot()
  // The player may have signed out or turned notifications off while the permission dialog was open.
  if (user && preferences.masterEnabled) await registerNotificationToken(outcome.registration, user.id)
  return outcome.kind
}

/** Called when the player agrees to notifications after the explanation. */
export function enableNotifications(): Promise<PushOutcome['kind']> {
  const { state } = notificationRecord.read()
  patchNotificationRecord({ state: transitionNotificationState(state, 'userOptedIn') })
  setNotificationsEnabled(true)
  return requestPushPermission(true)
}

/** Called when the player chooses "Maybe later". Notifications may be offered again. */
export function deferNotifications() {
  const { state } = notificationRecord.read()
  patchNotificationRecord({ state: transitionNotificationState(state, 'userDeferred') })
}

/** Turns notifications on or off for a player who agreed to them before. */
export async function setNotifications(on: boolean) {
  setNotificationsEnabled(on)
  if (on) await requestPushPermission(true)
  else await revokeNotificationToken()
}

/** Removes this device's push token, if notifications were turned off while the backend could not be reached. */
async function revokeLeftoverToken() {
  const { user } = authStore.getSnapshot()
  if (!user || readLastPushToken() === null) return
  // The token may belong to the previous player. The backend removes only the player's own tokens, but a token that is
  // registered again changes its owner.
  const outcome = await obtainPushRegistration(false)
  if (outcome.kind === 'registered') await registerNotificationToken(outcome.registration, user.id)
  await revokeNotificationToken()
}

/**
 * Called when the application starts. If the page was closed while it explained notifications, this counts as "Maybe
 * later".
 */
export function deferOpenExplanation() {
  if (notificationRecord.read().state === 'explained_shown') deferNotifications()
}

/**
 * Updates the push registration. The token or the player may be new, the last request may have been interrupted, or the
 * player may have changed the permission in the phone's settings.
 */
export async function syncPushRegistration(mayPrompt = isOptedIn(notificationRecord.read().state)) {
  if (!notificationRecord.read().preferences.masterEnabled) await revokeLeftoverToken()
  else if (canReceivePush()) await requestPushPermission(mayPrompt)
}
