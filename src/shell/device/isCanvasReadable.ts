/** Difference per colour that remains invisible. Some browsers add that much noise. */
const MAX_NOISE = 16

/**
 * False in browsers that return random pixels from a canvas, so that websites cannot recognise the device by them.
 * Players can allow it for a website, so the result can change.
 */
export function isCanvasReadable(): boolean {
  const context = Object.assign(document.createElement('canvas'), { width: 8, height: 8 }).getContext('2d')
  if (!context) return false
  context.fillStyle = '#336699'
  context.fillRect(0, 0, 8, 8)
  const colour = [0x33, 0x66, 0x99, 0xff]
  const { data } = context.getImageData(0, 0, 8, 8)
  return data.every((value, index) => Math.abs(value - colour[index % 4]) <= MAX_NOISE)
}
