/** A page that has just opened is still finding its form. */
const SETTLES_WITHIN_MS = 4000

/** Shows what a player has to read now, on a card that may be higher than a phone. */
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
