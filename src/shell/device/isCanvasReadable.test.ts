// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { isCanvasReadable } from './isCanvasReadable'

test.each([
  ['the painted pixels', 0, true],
  ['pixels with invisible noise', 4, true],
  ['random pixels', 200, false],
])('a canvas that returns %s', (_, noise, expected) => {
  const data = Uint8ClampedArray.from({ length: 256 }, (_, i) => [0x33, 0x66, 0x99, 0xff][i % 4] + (i % 3) * noise)
  const context = { fillRect() {}, getImageData: () => ({ data }) }
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(context as never)
  expect(isCanvasReadable()).toBe(expected)
})
