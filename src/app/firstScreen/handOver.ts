const CONTROLS = 'a, button, .mode-tile'

/** Returns the control that contains the target of an event, if any. */
export const controlAt = (target: EventTarget | null) =>
  target instanceof Element ? target.closest<HTMLElement>(CONTROLS) : null

/**
 * Identifies a control by its test id, which the prerendered page has in another attribute. The browser may have
 * translated the text of the control.
 */
export const controlId = (control: HTMLElement | null) => control?.dataset.control ?? control?.dataset.testid

/** Returns the control with an id. The real page may contain more controls than the prerendered one. */
export const findControl = (id: string | undefined, page: HTMLElement) =>
  [...page.querySelectorAll<HTMLElement>(CONTROLS)].find((control) => id && controlId(control) === id)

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
    findControl(controlId(activeElement), realPage)?.focus({ preventScroll: true })

  const selection = window.getSelection()
  if (!selection || selection.isCollapsed || !prerenderedPage.contains(selection.anchorNode)) return
  const start = findRealText(selection.anchorNode, realPage)
  const end = findRealText(selection.focusNode, realPage)
  if (start && end) selection.setBaseAndExtent(start, selection.anchorOffset, end, selection.focusOffset)
}
