/** All browsers on iPhones use WebKit, which restricts history entries. */
const isStrict = typeof navigator !== 'undefined' && navigator.vendor?.startsWith('Apple')

const COUNTS_FOR_MS = 10_000

let touchedAt = isStrict && navigator.userActivation?.hasBeenActive ? performance.now() : Number.NEGATIVE_INFINITY
const waiting = new Set<() => void>()

function hearTouch() {
  touchedAt = performance.now()
  const all = [...waiting]
  waiting.clear()
  for (const enter of all) enter()
}

if (isStrict) for (const touch of ['click', 'keydown']) window.addEventListener(touch, hearTouch, true)

/**
 * WebKit's Back button skips history entries that a page added without a recent touch. Returns true if an entry can be
 * added now. Otherwise calls `enter` after the next touch.
 */
export function backStopsAtEntry(enter: () => void): boolean {
  if (!isStrict || performance.now() - touchedAt < COUNTS_FOR_MS) return true
  waiting.add(enter)
  return false
}
