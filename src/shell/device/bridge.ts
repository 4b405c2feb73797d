import { readText } from '../storage/storage'

type PhoneBridge = { isNativePlatform?: () => boolean; getPlatform?: () => string }

/**
 * Returns the object through which the page calls the phone app. The app adds it to the page before any script runs; in
 * browsers it does not exist.
 */
function getPhoneBridge(): PhoneBridge | undefined {
  return typeof window === 'undefined' ? undefined : (window as { Capacitor?: PhoneBridge }).Capacitor
}

/** Whether the page runs inside the phone app. */
export function isPhoneApp(): boolean {
  try {
    return getPhoneBridge()?.isNativePlatform?.() === true
  } catch {
    return false
  }
}

export function phonePlatform(): 'android' | 'ios' | undefined {
  if (!isPhoneApp()) return undefined
  try {
    const platform = getPhoneBridge()?.getPlatform?.()
    return platform === 'android' || platform === 'ios' ? platform : undefined
  } catch {
    return undefined
  }
}

export const isNativeRuntime = isPhoneApp

export const getNativePlatform = () => phonePlatform() ?? 'web'

const pageParameter = (name: string) =>
  typeof window === 'undefined' ? null : new URLSearchParams(window.location.search).get(name)

/** True in the phone app, and in a browser with the URL parameter `proof=native`, which shows the app's features. */
export const isNativeOrProofNative = () => isPhoneApp() || pageParameter('proof') === 'native'

/** True in the phone app, and in a browser that imitates the app because of a URL parameter or a stored setting. */
export const isNativeShell = () =>
  typeof window !== 'undefined' &&
  (isPhoneApp() || pageParameter('native') === '1' || readText('velmora304:native-shell') === '1')
