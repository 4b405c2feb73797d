import type { PushNotificationsPlugin } from '@capacitor/push-notifications'
import { phonePlatform } from '../../shell/device/bridge'
import { declaredMethods } from '../../shell/device/declaredMethods'
import type { PushOutcome } from './obtainPushRegistration'

const TOKEN_MS = 10_000

type PushPlugin = Pick<PushNotificationsPlugin, 'checkPermissions' | 'requestPermissions' | 'register' | 'addListener'>

export const hasNativePush = () =>
  phonePlatform() !== undefined && declaredMethods('PushNotifications').includes('register')

/** Asks the phone for the address of this device. `mayPrompt`: the player has just agreed to be asked. */
export async function registerNativePush(mayPrompt: boolean): Promise<PushOutcome> {
  const { PushNotifications } = await import('@capacitor/push-notifications')
  const { receive } = await (mayPrompt ? PushNotifications.requestPermissions() : PushNotifications.checkPermissions())
  // Whoever only closed the phone's question can still be asked.
  if (receive !== 'granted') return { kind: receive === 'denied' ? 'refused' : 'unanswered' }
  const token = await nextToken(PushNotifications)
  if (!token) return { kind: 'unanswered' }
  const platform = phonePlatform()
  return {
    kind: 'registered',
    registration: { platform: platform === 'ios' ? 'apns-ios' : 'fcm-android', token, deviceLabel: platform },
  }
}

/** The phone hands the token over in an event of its own, and without a network in none. */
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
