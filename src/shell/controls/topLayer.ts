/** Elements in the browser's top layer, which stacks them in the order of their opening and ignores `z-index`. */
const openElements = new Set<HTMLElement>()

const layerOf = (element: HTMLElement) => Number(getComputedStyle(element).zIndex) || 0

/**
 * Opens a dialog at its top, where its title is. Browsers focus the first control and scroll to it. If that control is
 * further down, the dialog itself gets the focus, so that screen readers and the Tab key start at the top as well.
 */
function showFromTop(dialog: HTMLDialogElement): void {
  dialog.showModal()
  let hasScrolled = false
  for (let element = document.activeElement; element && dialog.contains(element); element = element.parentElement) {
    if (element.scrollTop === 0) continue
    element.scrollTop = 0
    hasScrolled = true
  }
  if (!hasScrolled) return
  dialog.tabIndex = -1
  dialog.focus({ preventScroll: true })
}

function show(element: HTMLElement): void {
  if (!(element instanceof HTMLDialogElement)) element.showPopover?.()
  else if (!element.open) showFromTop(element)
}

function hide(element: HTMLElement): void {
  if (element instanceof HTMLDialogElement) element.close()
  else element.hidePopover?.()
}

/** Opens an element below those with a higher `z-index` (`layers.css`), and below those that were added after it. */
function showInLayer(element: HTMLElement): void {
  show(element)
  const elements = [...openElements]
  if (elements.length === 1) return
  const layer = layerOf(element)
  const isAbove = (other: HTMLElement, index: number) =>
    layerOf(other) > layer || (layerOf(other) === layer && index > elements.indexOf(element))
  for (const elementAbove of elements.filter(isAbove).sort((a, b) => layerOf(a) - layerOf(b))) {
    hide(elementAbove)
    show(elementAbove)
  }
}

/**
 * Opens a dialog or popover in the top layer, below open elements with a higher `z-index`. Returns a function that
 * closes the element.
 */
export function enterTopLayer(element: HTMLElement): () => void {
  openElements.add(element)
  showInLayer(element)
  return () => {
    openElements.delete(element)
    hide(element)
  }
}

/**
 * Opens a dialog again that the browser has closed: on a repeated Escape or Back, browsers close dialogs although their
 * `cancel` event was prevented, sometimes several at once. Call this after each `close` event.
 */
export function reopenIfClosedByBrowser(dialog: HTMLDialogElement): void {
  if (openElements.has(dialog) && !dialog.open) showInLayer(dialog)
}
