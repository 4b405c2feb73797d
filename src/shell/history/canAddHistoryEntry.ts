/** All browsers on iPhones use WebKit, which restricts history entries. */
const isWebKit = typeof navigator !== 'undefined' && navigator.vendor?.startsWith('Apple')

const TOUCH_VALID_MS = 10_000

let lastTouchAt = isWebKit && navigator.userActivation?.hasBeenActive ? performance.now() : Number.NEGATIVE_INFINITY
const waiting = new Set<() => void>()

function handleTouch() {
  lastTouchAt = performance.now()
  const callbacks = [...waiting]
  waiting.clear()
  for (const onTouch of callbacks) onTouch()
}

if (isWebKit) for (const touch of ['click', 'keydown']) window.addEventListener(touch, handleTouch, true)

/**
 * WebKit's Back button skips history entries that a page added without a recent touch. Returns true if an entry can be
 * added now. Otherwise calls `enter` after the next touch.
 */
export function canAddHistoryEntry(onTouch: () => void): boolean {
  if (!isWebKit || performance.now() - lastTouchAt < TOUCH_VALID_MS) return true
  waiting.add(onTouch)
  return false
}
