/** Tells once how long the player saw nothing, from the tap that opened the page on. */
export function onFirstPaint(tell: (latencyMs: number) => void) {
  // A page opened in the background is painted whenever somebody looks at it.
  if (document.hidden) return
  if (!PerformanceObserver.supportedEntryTypes?.includes('paint')) return tell(performance.now())
  new PerformanceObserver((list, observer) => {
    const paint = list.getEntriesByName('first-contentful-paint')[0]
    if (!paint) return
    observer.disconnect()
    tell(paint.startTime)
  }).observe({ type: 'paint', buffered: true })
}
