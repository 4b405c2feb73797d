/** Time for which the layout of a newly opened page may still change. */
const SETTLES_WITHIN_MS = 4000

/** Scrolls an element into view and keeps it visible while the page's layout changes. Returns the clean-up function. */
export function bringIntoView(element: HTMLElement | null) {
  if (!element) return
  const show = () => element.scrollIntoView({ block: 'nearest' })
  show()
  const watch = new ResizeObserver(show)
  for (const neighbour of element.parentElement?.children ?? []) watch.observe(neighbour)
  const timer = setTimeout(() => watch.disconnect(), SETTLES_WITHIN_MS)
  return () => {
    clearTimeout(timer)
    watch.disconnect()
  }
}
