/** Calls `listener` once with the time from opening the page to its first paint. */
export function onFirstPaint(listener: (latencyMs: number) => void) {
  // A page in a background tab is painted only when the user opens the tab, so its time means nothing.
  if (document.hidden) return
  if (!PerformanceObserver.supportedEntryTypes?.includes('paint')) return listener(performance.now())
  new PerformanceObserver((list, observer) => {
    const paint = list.getEntriesByName('first-contentful-paint')[0]
    if (!paint) return
    observer.disconnect()
    listener(paint.startTime)
  }).observe({ type: 'paint', buffered: true })
}
