import { notifyListeners } from '../hooks/notifyListeners'
import { readText, writeText } from '../storage/storage'
import { djb2 } from '../texts/djb2'

type OpenedLink = { url?: string }

/**
 * Storage key for a checksum of the latest link. The link itself is not stored, because it may contain a sign-in code.
 */
const LATEST_LINK_KEY = 'velmora304:newestAppLink'
const checksumOf = (url: string) => String(djb2(url))

function saveLatestLink(url: string) {
  const checksum = checksumOf(url)
  writeText(LATEST_LINK_KEY, checksum, 'session')
  writeText(LATEST_LINK_KEY, `${checksum} ${Date.now()}`)
}

/** Android delivers pending links within this time after the first listener was added. */
const PENDING_LINK_MS = 2000
/** If the same web link arrives within this time, the player has probably opened it again. */
const REOPENING_MS = 10 * 60_000

/**
 * Returns a function that recognises the latest link of an earlier start. Android delivers that link again when it
 * restarts an app that it had closed in the background.
 */
function createRedeliveryCheck() {
  const [earlierChecksum, openedAt] = readText(LATEST_LINK_KEY)?.split(' ') ?? []
  const ageMs = Date.now() - Number(openedAt)
  const isRecent = ageMs >= 0 && ageMs < REOPENING_MS
  return (url: string) => checksumOf(url) === earlierChecksum && !(isRecent && url.startsWith('https:'))
}
const isRedelivered = createRedeliveryCheck()

const listeners = new Set<(link: OpenedLink) => void>()
const openedLinks: OpenedLink[] = []

async function listenToBridge() {
  const { App } = await import('@capacitor/app')
  const startedAtMs = performance.now()
  await App.addListener('appUrlOpen', (link) => {
    if (performance.now() - startedAtMs < PENDING_LINK_MS && isRedelivered(link.url)) return
    saveLatestLink(link.url)
    openedLinks.push(link)
    notifyListeners(listeners, link)
  })
}

/**
 * Returns the link that opened the app, or null if the app has already handled that link: the phone reports it again
 * after a reload of the page and after a restart of the app.
 */
async function readLaunchUrl() {
  const { App } = await import('@capacitor/app')
  const launchLink = await App.getLaunchUrl()
  if (!launchLink?.url || checksumOf(launchLink.url) === readText(LATEST_LINK_KEY, 'session')) return null
  if (isRedelivered(launchLink.url)) return null
  saveLatestLink(launchLink.url)
  return launchLink
}

let bridgeListening: Promise<void> | undefined
let launchUrl: Promise<OpenedLink | null> | undefined

/**
 * Sends each link that opens the app to all listeners, including those added later. The phone app itself sends a
 * pending link only to the first listener.
 */
export const appLinks = {
  async addListener(_event: 'appUrlOpen', listener: (link: OpenedLink) => void) {
    listeners.add(listener)
    openedLinks.forEach(listener)
    bridgeListening ??= listenToBridge()
    await bridgeListening
    return { remove: async () => void listeners.delete(listener) }
  },
  getLaunchUrl() {
    launchUrl ??= readLaunchUrl()
    return launchUrl
  },
}
