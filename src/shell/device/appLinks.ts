import { readText, writeText } from '../storage/storage'
import { djb2 } from '../texts/djb2'

type OpenedLink = { url?: string }

/**
 * Storage key for a checksum of the latest link. The link itself is not stored, because it may contain a sign-in code.
 */
const LATEST_LINK_KEY = 'velmora304:newestAppLink'
const checksumOf = (url: string) => String(djb2(url))

const listeners = new Set<(opened: OpenedLink) => void>()
const openedLinks: OpenedLink[] = []

async function listenToBridge() {
  const { App } = await import('@capacitor/app')
  await App.addListener('appUrlOpen', (opened) => {
    writeText(LATEST_LINK_KEY, checksumOf(opened.url), 'session')
    openedLinks.push(opened)
    for (const listener of [...listeners]) listener(opened)
  })
}

/**
 * Returns the link that opened the app, or null if the page has already handled that link. After a reload of the page,
 * the bridge reports the same link again.
 */
async function readLaunchUrl() {
  const { App } = await import('@capacitor/app')
  const launched = await App.getLaunchUrl()
  if (!launched?.url || checksumOf(launched.url) === readText(LATEST_LINK_KEY, 'session')) return null
  writeText(LATEST_LINK_KEY, checksumOf(launched.url), 'session')
  return launched
}

let bridgeListening: Promise<void> | undefined
let launchUrl: Promise<OpenedLink | null> | undefined

/**
 * The bridge sends a pending link only to its first listener. This wrapper sends the link to all listeners, including
 * those added later.
 */
export const appLinks = {
  async addListener(_event: 'appUrlOpen', listener: (opened: OpenedLink) => void) {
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
