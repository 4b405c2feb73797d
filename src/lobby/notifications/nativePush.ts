import type { PushNotificationsPlugin } from '@capacitor/push-notifications'
import { phonePlatform } from '../../shell/device/bridge'
import { nativeMethodsOf } from '../../shell/device/nativeMethodsOf'
import type { PushOutcome } from './obtainPushRegistration'

const TOKEN_TIMEOUT_MS = 10_000

type PushPlugin = Pick<PushNotificationsPlugin, 'checkPermissions' | 'requestPermissions' | 'register' | 'addListener'>

/** Whether this deployment sends notifications to the phone app. */
export const sendsNativePush = () => import.meta.env.VITE_PUSH_PHONE_APP === '1'

export const hasNativePush = () =>
  sendsNativePush() && phonePlatform() !== undefined && nativeMethodsOf('PushNotifications').includes('register')

/** Requests the push token of this device. If `mayPrompt` is false, the phone does not show its permission dialog. */
export async function registerNativePush(mayPrompt: boolean): Promise<PushOutcome> {
  const { PushNotifications } = await import('@capacitor/push-notifications')
  const { receive } = await (mayPrompt ? PushNotifications.requestPermissions() : PushNotifications.checkPermissions())
  // A player who closed the permission dialog without a choice may be asked again. After the first "Don't allow",
  // Android reports 'prompt-with-rationale', because apps may ask a second time.
  if (receive !== 'granted') return { kind: receive === 'prompt' ? 'undecided' : 'refused' }
  const token = await waitForToken(PushNotifications)
  if (!token) return { kind: 'unanswered' }
  const platform = phonePlatform()
  return {
    kind: 'registered',
    registration: { platform: platform === 'ios' ? 'apns-ios' : 'fcm-android', token, deviceLabel: platform },
  }
}

/**
 * Waits for the push token, which the phone delivers in a separate event. Returns `null` after a timeout, because the
 * event never fires without a network connection.
 */
async function waitForToken(plugin: PushPlugin): Promise<string | null> {
  let resolveToken = (_token: string | null) => {}
  const token = new Promise<string | null>((resolve) => {
    resolveToken = resolve
  })
  const timer = setTimeout(() => resolveToken(null), TOKEN_TIMEOUT_MS)
  const listeners = await Promise.all([
    plugin.addListener('registration', ({ value }) => resolveToken(value || null)),
    plugin.addListener('registrationError', () => resolveToken(null)),
  ])
  try {
    await plugin.register()
    return await token
  } finally {
    clearTimeout(timer)
    for (const listener of listeners) void listener.remove()
  }
}
