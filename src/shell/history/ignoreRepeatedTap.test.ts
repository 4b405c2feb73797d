/*
 * Sends two taps through a fresh filter, with a page change between them, and checks whether the
 * second is let through. Its time, place and kind vary from row to row.
 */
import { expect, test, vi } from 'vitest'
import { createRepeatedTapFilter } from './ignoreRepeatedTap'

type Tap = { atMs: number; x?: number; detail?: number; pointerType?: string }

/** Returns whether the next page, shown after one second, receives the tap. The button was pressed at 0.9 seconds. */
function isReceived({ atMs, x = 100, detail = 1, pointerType = 'touch' }: Tap): boolean {
  const { filter, pageShown } = createRepeatedTapFilter()
  const press = (timeStamp: number, clientX: number, kind: object) => {
    const stop = vi.fn()
    const event = { timeStamp, clientX, clientY: 50, preventDefault() {}, stopImmediatePropagation: stop, ...kind }
    filter(event as unknown as MouseEvent)
    return stop.mock.calls.length === 0
  }
  press(900, 100, { detail: 1, pointerType })
  // Must follow the first press, because the filter now keeps that tap for comparison.
  pageShown(1000)
  return press(atMs, x, { detail, pointerType })
}

// The first press is at 900 ms. A touch at 1150 comes 250 ms later, within the 300 ms of a double
// tap; one at 1250 comes 350 ms later and passes.
test.each<[string, Tap, boolean]>([
  ['a second tap before the page was shown', { atMs: 990 }, false],
  ['the same with a mouse', { atMs: 990, pointerType: 'mouse' }, false],
  ['a double tap', { atMs: 1150 }, false],
  ['a tap that another button received', { atMs: 990, x: 200 }, true],
  ['a tap on the next page', { atMs: 1250 }, true],
  ['a fast click on the next page', { atMs: 1050, pointerType: 'mouse' }, true],
  ['a key', { atMs: 990, detail: 0 }, true],
])('%s', (_, tap, expected) => expect(isReceived(tap)).toBe(expected))
