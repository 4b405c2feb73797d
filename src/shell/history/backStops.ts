/** Every browser on an iPhone is WebKit, and rules so. */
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
 * On iPhones Back passes over an entry that a page has made long after the last touch, and over that page as well. There
 * such an entry waits for the next touch: answers whether it can be made now, and calls `enter` once it can.
 */
export function backStopsAtEntry(enter: () => void): boolean {
  if (!isStrict || performance.now() - touchedAt < COUNTS_FOR_MS) return true
  waiting.add(enter)
  return false
}
