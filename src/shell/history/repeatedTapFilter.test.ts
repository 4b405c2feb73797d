/*
 * Sends two presses through a new filter with a page change between them, and checks whether the
 * second one gets through. All times are passed in as numbers, so the cases depend on no real
 * clock. Each row names only what differs from a single touch at the place of the first press.
 */
import { expect, test, vi } from 'vitest'
import { createRepeatedTapFilter } from './repeatedTapFilter'

type Tap = { atMs: number; x?: number; detail?: number; pointerType?: string; receivedAtMs?: number }

/** Returns whether the next page, shown after one second, receives the tap. The button was pressed at 0.9 seconds. */
function isReceived({ atMs, x = 100, detail = 1, pointerType = 'touch', receivedAtMs = atMs }: Tap): boolean {
  const { filter, pageShown, pointerDown } = createRepeatedTapFilter()
  // On iPhones a click is no pointer event.
  const press = (event: object, nowMs: number) => {
    const stop = vi.fn()
    // Must precede `filter`, which judges a click by the pointer type stored here.
    pointerDown({ pointerType } as PointerEvent)
    filter(
      { clientY: 50, preventDefault() {}, stopImmediatePropagation: stop, ...event } as unknown as MouseEvent,
      nowMs,
    )
    return stop.mock.calls.length === 0
  }
  press({ timeStamp: 900, clientX: 100, detail: 1 }, 900)
  pageShown(1000)
  return press({ timeStamp: atMs, clientX: x, detail }, receivedAtMs)
}

// At 1150 a touch comes 250 ms after the first press, under the limit of 300, and is ignored. At
// 1250 it is 350 ms and passes.
test.each<[string, Tap, boolean]>([
  ['a second tap before the page was shown', { atMs: 990 }, false],
  ['the same with a mouse', { atMs: 990, pointerType: 'mouse' }, false],
  ['a double tap', { atMs: 1150 }, false],
  ['a double click', { atMs: 1150, pointerType: 'mouse', detail: 2 }, false],
  ['a tap that another button received', { atMs: 990, x: 200 }, true],
  ['a tap on the next page', { atMs: 1250 }, true],
  ['a fast click on the next page', { atMs: 1050, pointerType: 'mouse' }, true],
  ['a tap long after the page was shown, with a wrong time', { atMs: 0, receivedAtMs: 9000 }, true],
  ['a key', { atMs: 990, detail: 0 }, true],
])('%s', (_, tap, expected) => expect(isReceived(tap)).toBe(expected))
