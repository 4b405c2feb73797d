const FOCUSABLE_TAGS = ['INPUT', 'TEXTAREA', 'SELECT', 'BUTTON']

/**
 * Removes the focus from a link or another element that is neither a button nor a form field. It would otherwise show a
 * focus ring when the app returns to the foreground.
 */
function blurStrayFocus(): boolean {
  const focusedElement = typeof document === 'undefined' ? null : document.activeElement
  if (!(focusedElement instanceof HTMLElement) || focusedElement === document.body || !focusedElement.isConnected)
    return false
  if (FOCUSABLE_TAGS.includes(focusedElement.tagName) || focusedElement.isContentEditable) return false
  try {
    focusedElement.blur()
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
