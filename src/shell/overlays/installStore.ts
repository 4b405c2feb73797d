import { isPhoneApp } from '../device/bridge'
import { matchesMedia } from '../hooks/useMediaQuery'
import { readText, writeText } from '../storage/storage'

export type InstallEventKind = 'native' | 'shown' | 'prompted' | 'accepted' | 'dismissed'

const DISMISSED_KEY = 'velmora304:install:dismissed'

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
