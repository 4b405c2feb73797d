import type { PushRegistration } from './pushTokens'

/**
 * Configuration of the messaging service that delivers web notifications. Without it, the browser's own push service is
 * used.
 */
type WebPushConfig = {
  apiKey: string
  authDomain: string
  projectId: string
  messagingSenderId: string
  appId: string
  storageBucket?: string
}

/** Public key of this deployment's web notifications. Without a key, browsers cannot be registered. */
export const webPushKey = (): string | undefined => import.meta.env.VITE_PUSH_PUBLIC_KEY || undefined

export const hasWebPush = () =>
  webPushKey() !== undefined && 'serviceWorker' in navigator && 'PushManager' in window && 'Notification' in window

function readWebPushConfig(): WebPushConfig | null {
  const apiKey = import.meta.env.VITE_PUSH_API_KEY
  const authDomain = import.meta.env.VITE_PUSH_AUTH_DOMAIN
  const projectId = import.meta.env.VITE_PUSH_PROJECT_ID
  const messagingSenderId = import.meta.env.VITE_PUSH_SENDER_ID
  const appId = import.meta.env.VITE_PUSH_APP_ID
  if (!apiKey || !authDomain || !projectId || !messagingSenderId || !appId) return null
  return {
    apiKey,
    authDomain,
    projectId,
    messagingSenderId,
    appId,
    storageBucket: import.meta.env.VITE_PUSH_STORAGE_BUCKET,
  }
}

async function getWebMessagingToken(
  config: WebPushConfig,
  vapidKey: string,
  serviceWorkerRegistration: ServiceWorkerRegistration,
): Promise<string | null> {
  const [{ getApps, initializeApp }, { getMessaging, getToken, isSupported }] = await Promise.all([
    import('@firebase/app'),
    import('@firebase/messaging'),
  ])
  if (!(await isSupported())) return null
  const app = getApps()[0] ?? initializeApp(config)
  return (await getToken(getMessaging(app), { vapidKey, serviceWorkerRegistration })) || null
}

/**
 * Registers the browser for push notifications, with the messaging service if one is configured, otherwise with the
 * browser's own push service.
 */
export async function registerWebPush(key: string): Promise<PushRegistration> {
  await navigator.serviceWorker.register('/push-worker.js')
  const worker = await navigator.serviceWorker.ready
  const config = readWebPushConfig()
  const token = config && (await getWebMessagingToken(config, key, worker).catch(() => null))
  if (token) return { platform: 'fcm-web', token, deviceLabel: 'web' }
  const subscription =
    (await worker.pushManager.getSubscription()) ??
    (await worker.pushManager.subscribe({ userVisibleOnly: true, applicationServerKey: key }))
  return { platform: 'fcm-web', token: subscription.endpoint, deviceLabel: 'web' }
}
