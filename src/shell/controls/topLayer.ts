/** Elements in the browser's top layer, which stacks them in the order of their opening and ignores `z-index`. */
const shown = new Set<HTMLElement>()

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
  const layer = shown.size > 0 ? layerOf(element) : 0
  const above = [...shown].filter((other) => layerOf(other) > layer).sort((a, b) => layerOf(a) - layerOf(b))
  for (const other of above) {
    hide(other)
    show(other)
  }
  shown.add(element)
  return () => {
    shown.delete(element)
    hide(element)
  }
}
