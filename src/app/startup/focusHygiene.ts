const FOCUSABLE_TAGS = ['INPUT', 'TEXTAREA', 'SELECT', 'BUTTON']

/** Removes the focus from a link or button that would show a focus ring when the app returns to the foreground. */
function blurStrayFocus(): boolean {
  const focused = typeof document === 'undefined' ? null : document.activeElement
  if (!(focused instanceof HTMLElement) || focused === document.body || !focused.isConnected) return false
  if (FOCUSABLE_TAGS.includes(focused.tagName) || focused.isContentEditable) return false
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
