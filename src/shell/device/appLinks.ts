import { readText, writeText } from '../storage/storage'
import { djb2 } from '../texts/djb2'

type OpenedLink = { url?: string }

/**
 * Storage key for a checksum of the latest link. The link itself is not stored, because it may contain a sign-in code.
 */
const LATEST_LINK_KEY = 'velmora304:newestAppLink'
const checksumOf = (url: string) => String(djb2(url))

const listeners = new Set<(link: OpenedLink) => void>()
const openedLinks: OpenedLink[] = []

async function listenToBridge() {
  const { App } = await import('@capacitor/app')
  await App.addListener('appUrlOpen', (link) => {
    writeText(LATEST_LINK_KEY, checksumOf(link.url), 'session')
    openedLinks.push(link)
    for (const listener of [...listeners]) listener(link)
  })
}

/**
 * Returns the link that opened the app, or null if the page has already handled that link: after a reload of the page,
 * the phone app reports the same link again.
 */
async function readLaunchUrl() {
  const { App } = await import('@capacitor/app')
  const launchLink = await App.getLaunchUrl()
  if (!launchLink?.url || checksumOf(launchLink.url) === readText(LATEST_LINK_KEY, 'session')) return null
  writeText(LATEST_LINK_KEY, checksumOf(launchLink.url), 'session')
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
