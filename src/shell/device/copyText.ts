/** Copies a text to the clipboard. Returns whether that succeeded. */
export async function copyText(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    return copyThroughField(text)
  }
}

/** Fallback for web views and pages without HTTPS, which have no clipboard API. */
function copyThroughField(text: string): boolean {
  const field = document.createElement('textarea')
  const focusedElement = document.activeElement
  field.value = text
  field.setAttribute('readonly', '')
  // iPhones zoom in on text fields with smaller text.
  field.style.cssText = 'position:fixed;opacity:0;font-size:16px'
  document.body.append(field)
  field.select()
  try {
    return document.execCommand('copy')
  } catch {
    return false
  } finally {
    field.remove()
    if (focusedElement instanceof HTMLElement) focusedElement.focus()
  }
}
