/** Elements in the browser's top layer, which stacks them in the order of their opening and ignores `z-index`. */
const openElements = new Set<HTMLElement>()

const layerOf = (element: HTMLElement) => Number(getComputedStyle(element).zIndex) || 0

function show(element: HTMLElement): void {
  if (!(element instanceof HTMLDialogElement)) element.showPopover?.()
  else if (!element.open) element.showModal()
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
