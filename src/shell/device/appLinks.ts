import { readText, writeText } from '../storage/storage'
import { djb2 } from '../texts/djb2'

type OpenedLink = { url?: string }

/** A checksum of the newest link: the link itself may hold a sign-in's code. */
const NEWEST_KEY = 'velmora304:newestAppLink'
const checksumOf = (url: string) => String(djb2(url))

const listeners = new Set<(opened: OpenedLink) => void>()
const openedLinks: OpenedLink[] = []

async function followBridge() {
  const { App } = await import('@capacitor/app')
  await App.addListener('appUrlOpen', (opened) => {
    writeText(NEWEST_KEY, checksumOf(opened.url), 'session')
    openedLinks.push(opened)
    for (const listener of [...listeners]) listener(opened)
  })
}

/** The bridge repeats this link for as long as the app runs. A page that was loaded anew has followed it before. */
async function readLaunchUrl() {
  const { App } = await import('@capacitor/app')
  const launched = await App.getLaunchUrl()
  if (!launched?.url || checksumOf(launched.url) === readText(NEWEST_KEY, 'session')) return null
  writeText(NEWEST_KEY, checksumOf(launched.url), 'session')
  return launched
}

let following: Promise<void> | undefined
let launchUrl: Promise<OpenedLink | null> | undefined

/** The bridge hands a waiting link to the first listener alone. Through this one all get it, whenever they begin. */
export const appLinks = {
  async addListener(_event: 'appUrlOpen', listener: (opened: OpenedLink) => void) {
    listeners.add(listener)
    openedLinks.forEach(listener)
    following ??= followBridge()
    await following
    return { remove: async () => void listeners.delete(listener) }
  },
  getLaunchUrl() {
    launchUrl ??= readLaunchUrl()
    return launchUrl
  },
}
