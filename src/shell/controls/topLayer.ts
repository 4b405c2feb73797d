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

/**
 * Opens a dialog or popover in the top layer, below open elements with a higher `z-index` (`layers.css`). Returns a
 * function that closes the element.
 */
export function enterTopLayer(element: HTMLElement): () => void {
  show(element)
  const layer = openElements.size > 0 ? layerOf(element) : 0
  const elementsAbove = [...openElements]
    .filter((openElement) => layerOf(openElement) > layer)
    .sort((a, b) => layerOf(a) - layerOf(b))
  for (const elementAbove of elementsAbove) {
    hide(elementAbove)
    show(elementAbove)
  }
  openElements.add(element)
  return () => {
    openElements.delete(element)
    hide(element)
  }
}
