import { hasNativePush, registerNativePush } from './nativePush'
import type { PushRegistration } from './pushTokens'
import { hasWebPush, registerWebPush, webPushKey } from './webPush'

export type PushOutcome =
  | { kind: 'registered'; registration: PushRegistration }
  /** The phone or the browser has denied the permission. */
  | { kind: 'refused' }
  /** No decision, or no network connection: may be retried. */
  | { kind: 'unanswered' }

/** Whether this device can receive push notifications. Without support, players are not asked. */
export const canReceivePush = () => hasNativePush() || hasWebPush()

/**
 * Returns the push registration of this device. `mayPrompt` is true if the player has just agreed to the permission
 * dialog. Never throws.
 */
export async function obtainPushRegistration(mayPrompt: boolean, key = webPushKey()): Promise<PushOutcome> {
  try {
    if (hasNativePush()) return await registerNativePush(mayPrompt)
    if (!key || !hasWebPush()) return { kind: 'unanswered' }
    const permission = mayPrompt ? await Notification.requestPermission() : Notification.permission
    if (permission !== 'granted') return { kind: permission === 'denied' ? 'refused' : 'unanswered' }
    return { kind: 'registered', registration: await registerWebPush(key) }
  } catch {
    return { kind: 'unanswered' }
  }
}
