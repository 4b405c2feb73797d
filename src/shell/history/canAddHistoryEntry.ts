import { notifyListeners } from '../hooks/notifyListeners'

/** True for WebKit, which restricts new history entries. All browsers on iPhones use it. */
const isWebKit = typeof navigator !== 'undefined' && navigator.vendor?.startsWith('Apple')

const TOUCH_VALID_MS = 10_000

let lastTouchAt = isWebKit && navigator.userActivation?.hasBeenActive ? performance.now() : Number.NEGATIVE_INFINITY
const pendingCallbacks = new Set<() => void>()

function handleTouch() {
  lastTouchAt = performance.now()
  const callbacks = [...pendingCallbacks]
  pendingCallbacks.clear()
  notifyListeners(callbacks)
}

if (isWebKit) for (const touch of ['click', 'keydown']) window.addEventListener(touch, handleTouch, true)

/**
 * Returns true if a history entry can be added now. Otherwise calls `onTouch` after the next touch, because WebKit's
 * Back button skips entries that a page added without a recent touch.
 */
export function canAddHistoryEntry(onTouch: () => void): boolean {
  if (!isWebKit || performance.now() - lastTouchAt < TOUCH_VALID_MS) return true
  pendingCallbacks.add(onTouch)
  return false
}
