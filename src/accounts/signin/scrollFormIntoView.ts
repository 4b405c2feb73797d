/** Time for which the layout of a newly opened page may still change. */
const FORM_LAYOUT_MS = 4000

/** Scrolls an element into view and keeps it visible while the page's layout changes. Returns the clean-up function. */
export function scrollFormIntoView(element: HTMLElement | null) {
  if (!element) return
  const scrollToElement = () => element.scrollIntoView({ block: 'nearest' })
  scrollToElement()
  const observer = new ResizeObserver(scrollToElement)
  for (const sibling of element.parentElement?.children ?? []) observer.observe(sibling)
  const timer = setTimeout(() => observer.disconnect(), FORM_LAYOUT_MS)
  return () => {
    clearTimeout(timer)
    observer.disconnect()
  }
}
