/** What lies above the page by the browser's own means. There the last to come lies on top, whatever its layer. */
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
 * Shows a dialog or a popover above the page, and below whatever has a higher layer (`layers.css`) and came before.
 * Answers how to take it away.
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
