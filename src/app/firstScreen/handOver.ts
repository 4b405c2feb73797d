const CONTROLS = 'a, button, .mode-tile'

/** Returns the control that contains an element, if any. */
export const controlAt = (element: Element) => element.closest<HTMLElement>(CONTROLS)

const accessibleNameOf = (control: HTMLElement) => control.getAttribute('aria-label') ?? control.textContent ?? ''
/** The cookie banner and a page can each contain a control with the name "Settings". */
const isInCookieBanner = (control: HTMLElement) => control.closest('.cookie-consent') !== null

/**
 * Returns the control of the real page that has the same accessible name as a control of the prerendered page. The real
 * page may contain additional controls.
 */
export const findRealControl = (control: HTMLElement, realPage: HTMLElement) =>
  [...realPage.querySelectorAll<HTMLElement>(CONTROLS)].find(
    (candidate) =>
      accessibleNameOf(candidate) === accessibleNameOf(control) &&
      isInCookieBanner(candidate) === isInCookieBanner(control),
  )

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
    findRealControl(activeElement, realPage)?.focus({ preventScroll: true })

  const selection = window.getSelection()
  if (!selection || selection.isCollapsed || !prerenderedPage.contains(selection.anchorNode)) return
  const start = findRealText(selection.anchorNode, realPage)
  const end = findRealText(selection.focusNode, realPage)
  if (start && end) selection.setBaseAndExtent(start, selection.anchorOffset, end, selection.focusOffset)
}
