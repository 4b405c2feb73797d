import { hasNativePush, registerNativePush } from './nativePush'
import type { PushRegistration } from './pushTokens'
import { hasWebPush, registerWebPush, webPushKey } from './webPush'

export type PushOutcome =
  | { kind: 'registered'; registration: PushRegistration }
  /** The phone or the browser has denied the permission. */
  | { kind: 'refused' }
  /** The player has not decided, or the system has withdrawn the permission. The player may be asked again. */
  | { kind: 'undecided' }
  /** There is no network connection. The request may be repeated. */
  | { kind: 'unanswered' }

/** Returns whether this device supports push notifications. On other devices, players are not asked. */
export const canReceivePush = () => hasNativePush() || hasWebPush()

/**
 * Returns the push registration of this device. If `mayPrompt` is false, no permission dialog is shown. Never throws.
 */
export async function obtainPushRegistration(mayPrompt: boolean, key = webPushKey()): Promise<PushOutcome> {
  try {
    if (hasNativePush()) return await registerNativePush(mayPrompt)
    if (!key || !hasWebPush()) return { kind: 'unanswered' }
    const permission = mayPrompt ? await Notification.requestPermission() : Notification.permission
    if (permission !== 'granted') return { kind: permission === 'denied' ? 'refused' : 'undecided' }
    return { kind: 'registered', registration: await registerWebPush(key) }
  } catch {
    return { kind: 'unanswered' }
  }
}
