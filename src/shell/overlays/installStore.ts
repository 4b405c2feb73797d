import { isPhoneApp } from '../device/bridge'
import { matchesMedia } from '../hooks/useMediaQuery'
import { readText, writeText } from '../storage/storage'

export type InstallEventKind = 'native' | 'shown' | 'prompted' | 'accepted' | 'dismissed'

const DISMISSED_KEY = 'velmora304:install:dismissed'

/** The web app manifest of each game, by the game's name. */
const MANIFESTS: Readonly<Record<string, string>> = {
  'Velmora 304': '/manifest.webmanifest',
  'Kestani 29': '/manifest-kestani29.webmanifest',
  Sarvel: '/manifest-zoze.webmanifest',
}

/** Install state: what the device supports, and when the player last dismissed the prompt. */
export const installStore = {
  /** True in the phone app, and if the page was opened from the home screen. */
  isInstalled(): boolean {
    if (typeof window === 'undefined') return true
    const fromHomeScreen = 'standalone' in navigator && navigator.standalone === true
    return isPhoneApp() || matchesMedia('(display-mode: standalone)') || fromHomeScreen
  },

  /** True in Safari on iPhones and iPads. On these devices only Safari can install a page, through its share menu. */
  isIosSafari(): boolean {
    if (typeof window === 'undefined' || installStore.isInstalled() || 'MSStream' in window) return false
    const agent = navigator.userAgent
    return /iPad|iPhone|iPod/.test(agent) && /Safari/.test(agent) && !/CriOS|FxiOS|EdgiOS/.test(agent)
  },

  /**
   * True if the browser would install this game. Browsers install the game whose HTML file they have loaded, even if
   * the player has since opened a page of another game.
   */
  isInstallable(gameName: string): boolean {
    const link = document.querySelector('link[rel="manifest"]')
    return MANIFESTS[gameName] === (link?.getAttribute('href') ?? MANIFESTS['Velmora 304'])
  },

  dismissedAt(): number | undefined {
    const dismissedAtMs = Number(readText(DISMISSED_KEY))
    return Number.isFinite(dismissedAtMs) && dismissedAtMs !== 0 ? dismissedAtMs : undefined
  },

  rememberDismissal() {
    writeText(DISMISSED_KEY, String(Date.now()))
  },

  dispatchInstallEvent(kind: InstallEventKind) {
    try {
      window.dispatchEvent(new CustomEvent('velmora304:install', { detail: { kind } }))
    } catch {
      // Outside browsers there is no window, so nothing listens for the event.
    }
  },
}
