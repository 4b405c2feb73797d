/** Two taps within this time are a double tap. The player cannot have seen a page that appeared between them. */
const DOUBLE_TAP_MS = 300
const SAME_PLACE_PX = 24

type Tap = { readonly atMs: number; readonly x: number; readonly y: number }

/**
 * Ignores the second press of a button that has opened another page. It would otherwise press what the next page shows
 * at the same place. Slow phones deliver such a tap long after it was made, but with its original time.
 */
export function createRepeatedTapFilter() {
  let pageShownAtMs = 0
  /** The last tap that was meant for the previous page. */
  let previousTap: Tap | null = null
  let lastTap: Tap | null = null

  function isRepeated(tap: Tap, isTouch: boolean): boolean {
    if (!previousTap || Math.hypot(tap.x - previousTap.x, tap.y - previousTap.y) > SAME_PLACE_PX) return false
    return tap.atMs < pageShownAtMs || (isTouch && tap.atMs - previousTap.atMs < DOUBLE_TAP_MS)
  }

  return {
    pageShown(nowMs: number): void {
      pageShownAtMs = nowMs
      previousTap = lastTap
    },
    filter(event: MouseEvent): void {
      // Clicks by keyboards and scripts have no count.
      if (event.detail === 0) return
      lastTap = { atMs: event.timeStamp, x: event.clientX, y: event.clientY }
      if (!isRepeated(lastTap, 'pointerType' in event && event.pointerType === 'touch')) return
      event.preventDefault()
      event.stopImmediatePropagation()
      previousTap = lastTap
    },
  }
}
