import { isCanvasReadable } from '../shell/device/isCanvasReadable'
import { whenIdle } from '../shell/hooks/scheduling'
import { CARD_BOX_HEIGHT, CARD_BOX_WIDTH } from './cardBox'
import { splitIntoLayers } from './drawingLayers'
import { referencedDefs } from './svgDefs'

/** Maximum width of an image in pixels, which is enough for phones with the highest pixel density. */
const MAX_PICTURE_WIDTH = 420

/**
 * Returns the width of the images in pixels, which is sufficient for the largest card. Cards in the player's hand are
 * up to a seventh of the screen wide, and other cards up to 140 CSS pixels.
 */
function imageWidth(): number {
  const maxCardWidth = Math.max(140, Math.max(window.screen.width, window.screen.height) / 7)
  return Math.min(MAX_PICTURE_WIDTH, Math.ceil(maxCardWidth * window.devicePixelRatio))
}

/**
 * Converts SVG shapes to an image. Court cards have hundreds of shapes, so the work is split into layers, and the
 * function waits until the page is idle before each step.
 */
export async function imageFromShapes(shapes: SVGGElement): Promise<HTMLImageElement> {
  if (!isCanvasReadable()) throw new Error('The browser returns random pixels')
  await whenTableIdle()
  const size = `width="${CARD_BOX_WIDTH}" height="${CARD_BOX_HEIGHT}"`
  const layers = splitIntoLayers(shapes).map(
    (layer) =>
      `<svg xmlns="http://www.w3.org/2000/svg" ${size}><defs>${referencedDefs(layer, shapes)}</defs>${layer}</svg>`,
  )
  const canvas = document.createElement('canvas')
  canvas.width = imageWidth()
  canvas.height = (canvas.width * CARD_BOX_HEIGHT) / CARD_BOX_WIDTH
  for (const layer of layers) {
    const drawing = await loadImage(new Blob([layer], { type: 'image/svg+xml' }))
    await whenTableIdle()
    canvas.getContext('2d')?.drawImage(drawing, 0, 0, canvas.width, canvas.height)
    URL.revokeObjectURL(drawing.src)
    await whenTableIdle()
  }
  return loadImage(await toBlob(canvas))
}

async function loadImage(content: Blob): Promise<HTMLImageElement> {
  const image = new Image()
  image.src = URL.createObjectURL(content)
  try {
    await image.decode()
    return image
  } catch (reason) {
    URL.revokeObjectURL(image.src)
    throw reason
  }
}

const toBlob = (canvas: HTMLCanvasElement) =>
  new Promise<Blob>((resolve, reject) => {
    canvas.toBlob((blob) => (blob ? resolve(blob) : reject(new Error('The browser gives no picture'))))
  })

/**
 * Time without input after which the player counts as idle. It is longer than the pause between two swipes or key
 * presses.
 */
const INPUT_IDLE_AFTER_MS = 700
let lastInputAt = Number.NEGATIVE_INFINITY

if (typeof window !== 'undefined')
  for (const inputEvent of ['pointerdown', 'pointermove', 'touchmove', 'scroll', 'keydown'])
    window.addEventListener(inputEvent, ({ timeStamp }) => (lastInputAt = timeStamp), { capture: true, passive: true })

const isUserInputActive = () => performance.now() - lastInputAt < INPUT_IDLE_AFTER_MS

/**
 * Resolves once the browser is idle, no card is moving, and the player is neither swiping nor typing. Callers then run
 * a step that can block a slow phone for a tenth of a second.
 */
export async function whenTableIdle(): Promise<void> {
  await whenIdle()
  while (isUserInputActive() || isAnimating()) {
    await new Promise((resolve) => setTimeout(resolve, 250))
    await whenIdle()
  }
}

/**
 * Maximum duration of animations that count as movement. Longer ones are backgrounds or countdowns, which would never
 * let the page be idle.
 */
const MAX_ANIMATION_MS = 5000

function isAnimating(): boolean {
  return document
    .getAnimations()
    .some(
      ({ playState, effect }) =>
        playState === 'running' && Number(effect?.getComputedTiming().endTime) <= MAX_ANIMATION_MS,
    )
}
