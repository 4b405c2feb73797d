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
