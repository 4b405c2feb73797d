const KEEPS_FOCUS = ['INPUT', 'TEXTAREA', 'SELECT', 'BUTTON']

/** Takes the focus off a link, card or control that would keep a ring when the app comes back to the front. */
function blurStrayFocus(): boolean {
  const focused = typeof document === 'undefined' ? null : document.activeElement
  if (!(focused instanceof HTMLElement) || focused === document.body || !focused.isConnected) return false
  if (KEEPS_FOCUS.includes(focused.tagName) || focused.isContentEditable) return false
  try {
    focused.blur()
    return true
  } catch {
    return false
  }
}

let installed = false

export function installFocusHygiene(): () => void {
  if (typeof document === 'undefined' || installed) return () => {}
  installed = true
  const onVisibility = () => {
    if (document.visibilityState === 'visible') blurStrayFocus()
  }
  document.addEventListener('visibilitychange', onVisibility)
  window.addEventListener('pageshow', blurStrayFocus)
  return () => {
    document.removeEventListener('visibilitychange', onVisibility)
    window.removeEventListener('pageshow', blurStrayFocus)
    installed = false
  }
}
