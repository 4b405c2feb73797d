const CONTROLS = 'a, button, .mode-tile'

/** Returns the control that contains the target of an event, if any. */
export const controlAt = (target: EventTarget | null) =>
  target instanceof Element ? target.closest<HTMLElement>(CONTROLS) : null

/**
 * Identifies a control by its accessible name. The cookie banner and a page can each contain a control with the name
 * "Settings".
 */
export const labelOf = (control: HTMLElement) =>
  (control.closest('.cookie-consent') ? 'cookies: ' : '') +
  (control.getAttribute('aria-label') ?? control.textContent ?? '')

/**
 * Returns the control with a label. The real page may contain more controls than the prerendered one, but theirs have
 * the same labels.
 */
export const findControl = (label: string, page: HTMLElement) =>
  [...page.querySelectorAll<HTMLElement>(CONTROLS)].find((control) => labelOf(control) === label)

function findRealText(text: Node | null, realPage: HTMLElement): Node | undefined {
  const texts = document.createTreeWalker(realPage, NodeFilter.SHOW_TEXT)
  while (texts.nextNode()) if (texts.currentNode.textContent === text?.textContent) return texts.currentNode
  return undefined
}

/**
 * Gives the real page the focus, the selected text and the scroll positions of the prerendered page, which is about to
 * be removed.
 */
export function handOver(prerenderedPage: HTMLElement, scrolledElements: Iterable<Element>, realPage: HTMLElement) {
  for (const { classList, scrollLeft, scrollTop } of scrolledElements)
    realPage.querySelector(`.${classList[0]}`)?.scrollTo(scrollLeft, scrollTop)

  const { activeElement } = document
  if (activeElement instanceof HTMLElement && prerenderedPage.contains(activeElement))
    findControl(labelOf(activeElement), realPage)?.focus({ preventScroll: true })

  const selection = window.getSelection()
  if (!selection || selection.isCollapsed || !prerenderedPage.contains(selection.anchorNode)) return
  const start = findRealText(selection.anchorNode, realPage)
  const end = findRealText(selection.focusNode, realPage)
  if (start && end) selection.setBaseAndExtent(start, selection.anchorOffset, end, selection.focusOffset)
}
