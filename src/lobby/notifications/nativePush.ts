import type { PushNotificationsPlugin } from '@capacitor/push-notifications'
import { phonePlatform } from '../../shell/device/bridge'
import { declaredMethods } from '../../shell/device/declaredMethods'
import type { PushOutcome } from './obtainPushRegistration'

const TOKEN_MS = 10_000

type PushPlugin = Pick<PushNotificationsPlugin, 'checkPermissions' | 'requestPermissions' | 'register' | 'addListener'>

export const hasNativePush = () =>
  phonePlatform() !== undefined && declaredMethods('PushNotifications').includes('register')

/** Requests the push token of this device. If `mayPrompt` is false, the phone does not show its permission dialog. */
export async function registerNativePush(mayPrompt: boolean): Promise<PushOutcome> {
  const { PushNotifications } = await import('@capacitor/push-notifications')
  const { receive } = await (mayPrompt ? PushNotifications.requestPermissions() : PushNotifications.checkPermissions())
  // A player who closed the permission dialog without a choice may be asked again.
  if (receive !== 'granted') return { kind: receive === 'denied' ? 'refused' : 'unanswered' }
  const token = await nextToken(PushNotifications)
  if (!token) return { kind: 'unanswered' }
  const platform = phonePlatform()
  return {
    kind: 'registered',
    registration: { platform: platform === 'ios' ? 'apns-ios' : 'fcm-android', token, deviceLabel: platform },
  }
}

/** The phone delivers the token in a separate event, which never fires without a network connection. */
async function nextToken(plugin: PushPlugin): Promise<string | null> {
  let settle = (_token: string | null) => {}
  const token = new Promise<string | null>((resolve) => {
    settle = resolve
  })
  const timer = setTimeout(() => settle(null), TOKEN_MS)
  const listeners = await Promise.all([
    plugin.addListener('registration', ({ value }) => settle(value || null)),
    plugin.addListener('registrationError', () => settle(null)),
  ])
  try {
    await plugin.register()
    return await token
  } finally {
    clearTimeout(timer)
    for (const listener of listeners) void listener.remove()
  }
}
