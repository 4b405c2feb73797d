// Shows the game's push messages while nobody looks at it, and brings the player back on a tap.
// Served at the site's root and never bundled. A change of the version makes browsers take the new worker.
const VERSION = '2026-05-26.v1'

// The web app's values at the push service. Until all five are filled in, no message is shown.
const PUSH_CONFIG = {
  apiKey: 'API_KEY_PLACEHOLDER',
  authDomain: 'AUTH_DOMAIN_PLACEHOLDER',
  projectId: 'PROJECT_ID_PLACEHOLDER',
  messagingSenderId: 'MESSAGING_SENDER_ID_PLACEHOLDER',
  appId: 'APP_ID_PLACEHOLDER',
}

const openWindows = () => self.clients.matchAll({ type: 'window', includeUncontrolled: true })

function readMessage(event) {
  try {
    return event.data?.json() ?? {}
  } catch {
    return {}
  }
}

async function showMessage({ notification, data }) {
  const windows = await openWindows()
  if (windows.some((page) => page.focused)) return
  const outboxId = data?.outboxId ?? null
  await self.registration.showNotification(notification?.title ?? 'Velmora 304', {
    body: notification?.body ?? 'Tap to open.',
    icon: '/icons/icon-192.png',
    badge: '/icons/badge-72.png',
    data: { deepLink: data?.deepLink ?? '/lobby', outboxId },
    // A second message with the same id takes the place of the first.
    ...(outboxId === null ? {} : { tag: `velmora304-outbox-${outboxId}` }),
  })
}

function isOurs(page) {
  try {
    return new URL(page.url).origin === self.location.origin
  } catch {
    return false
  }
}

async function openGame(stored) {
  const deepLink = typeof stored?.deepLink === 'string' && stored.deepLink ? stored.deepLink : '/lobby'
  for (const page of (await openWindows()).filter(isOurs)) {
    page.postMessage({ type: 'velmora304:notification_open', deepLink, outboxId: stored?.outboxId ?? null })
    try {
      await page.focus()
      return
    } catch {
      // this window refuses to come to the front
    }
  }
  await self.clients.openWindow?.(deepLink)
}

if (Object.values(PUSH_CONFIG).some((value) => value.endsWith('_PLACEHOLDER'))) {
  console.warn(
    `Push worker ${VERSION}: the push configuration still holds placeholders, web push will not be delivered`,
  )
} else {
  self.addEventListener('push', (event) => event.waitUntil(showMessage(readMessage(event))))
}

self.addEventListener('notificationclick', (event) => {
  event.notification.close()
  event.waitUntil(openGame(event.notification.data))
})
