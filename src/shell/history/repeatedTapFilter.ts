/** Two taps within this time are a double tap. The player cannot have seen a page that appeared between them. */
const DOUBLE_TAP_MS = 300
const SAME_PLACE_PX = 24
/**
 * Taps are ignored only for this long after a page was shown. Otherwise, the page might never react to players who keep
 * tapping, or whose browser gives taps a wrong time.
 */
const NEW_PAGE_MS = 3000

type Tap = { readonly atMs: number; readonly x: number; readonly y: number; readonly isDoubleClick: boolean }

/**
 * Ignores the second tap on a button if the first tap has opened another page, closed a dialog or moved the buttons of
 * the page. The second tap would otherwise press whatever is now at the same place. Slow phones deliver taps late, but
 * with their original time.
 */
export function createRepeatedTapFilter() {
  let pageShownAtMs = 0
  /** The last tap that was meant for the previous page. */
  let previousTap: Tap | null = null
  let lastTap: Tap | null = null
  let isTouch = false

  function isRepeated(tap: Tap): boolean {
    if (!previousTap || Math.hypot(tap.x - previousTap.x, tap.y - previousTap.y) > SAME_PLACE_PX) return false
    return tap.atMs < pageShownAtMs || ((isTouch || tap.isDoubleClick) && tap.atMs - previousTap.atMs < DOUBLE_TAP_MS)
  }

  return {
    /** Call this when another page is shown, when a dialog has opened or closed, or when buttons have moved. */
    pageShown(nowMs: number): void {
      pageShownAtMs = nowMs
      previousTap = lastTap
    },
    /** Call this on each `pointerdown` event. On iPhones, `click` events do not contain the type of the pointer. */
    pointerDown(event: PointerEvent): void {
      isTouch = event.pointerType === 'touch'
    },
    filter(event: MouseEvent, nowMs = performance.now()): void {
      // Clicks by keyboards and scripts have no count.
      if (event.detail === 0) return
      lastTap = { atMs: event.timeStamp, x: event.clientX, y: event.clientY, isDoubleClick: event.detail === 2 }
      if (nowMs - pageShownAtMs > NEW_PAGE_MS || !isRepeated(lastTap)) return
      event.preventDefault()
      event.stopImmediatePropagation()
      previousTap = lastTap
    },
  }
}

/** The filter for all taps of the application. */
export const repeatedTaps = createRepeatedTapFilter()
