import { hasNativePush, registerNativePush } from './nativePush'
import type { PushRegistration } from './pushTokens'
import { hasWebPush, registerWebPush, webPushKey } from './webPush'

export type PushOutcome =
  | { kind: 'registered'; registration: PushRegistration }
  /** The phone or browser does not allow it. */
  | { kind: 'refused' }
  /** No answer, or no network: worth another try. */
  | { kind: 'unanswered' }

/** Whether messages can reach this device at all; where they cannot, nobody is asked. */
export const canReceivePush = () => hasNativePush() || hasWebPush()

/** Where messages for this device go. `mayPrompt`: the player has just agreed to be asked. Never throws. */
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
