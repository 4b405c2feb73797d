import { readText } from '../storage/storage'

type PhoneBridge = { isNativePlatform?: () => boolean; getPlatform?: () => string }

/** The phone app puts its bridge into the page before any script runs; a browser has none. */
function phoneBridge(): PhoneBridge | undefined {
  return typeof window === 'undefined' ? undefined : (window as { Capacitor?: PhoneBridge }).Capacitor
}

/** The one test for "this page runs inside the phone app". All named predicates stand on it. */
export function onPhoneBridge(): boolean {
  try {
    return phoneBridge()?.isNativePlatform?.() === true
  } catch {
    return false
  }
}

export function phonePlatform(): 'android' | 'ios' | undefined {
  if (!onPhoneBridge()) return undefined
  try {
    const platform = phoneBridge()?.getPlatform?.()
    return platform === 'android' || platform === 'ios' ? platform : undefined
  } catch {
    return undefined
  }
}

export const isNativeRuntime = onPhoneBridge

export const getNativePlatform = () => phonePlatform() ?? 'web'

const pageParameter = (name: string) =>
  typeof window === 'undefined' ? null : new URLSearchParams(window.location.search).get(name)

/** The phone app, or a browser that is asked to show what only the phone app offers. */
export const isNativeOrProofNative = () => onPhoneBridge() || pageParameter('proof') === 'native'

/** The phone app, or a browser that is asked to start like it. */
export const isNativeShell = () =>
  typeof window !== 'undefined' &&
  (onPhoneBridge() || pageParameter('native') === '1' || readText('velmora304:native-shell') === '1')
