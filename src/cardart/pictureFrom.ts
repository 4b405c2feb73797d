import { quietMoment } from '../shell/hooks/moments'
import { CARD_BOX_HEIGHT, CARD_BOX_WIDTH } from './cardBox'
import { layersOf } from './drawingLayers'
import { paintsOf } from './sharedPaints'

/** Maximum width of an image in pixels, which is enough for phones with the highest pixel density. */
const MOST_PIXELS_ACROSS = 420

/**
 * Returns the width of the images in pixels. The largest cards are 140 CSS pixels wide on normal pages, and a seventh
 * of the screen in the player's hand. Larger images would only take longer to paint.
 */
function pixelsAcross(): number {
  const widest = Math.max(140, Math.max(window.screen.width, window.screen.height) / 7)
  return Math.min(MOST_PIXELS_ACROSS, Math.ceil(widest * window.devicePixelRatio))
}

/**
 * Converts SVG shapes to an image. Court cards have hundreds of shapes, so the work is split into layers, and the
 * function waits until the page is idle before each step.
 */
export async function pictureFrom(shapes: SVGGElement): Promise<HTMLImageElement> {
  await stillMoment()
  const size = `width="${CARD_BOX_WIDTH}" height="${CARD_BOX_HEIGHT}"`
  const layers = layersOf(shapes).map(
    (layer) => `<svg xmlns="http://www.w3.org/2000/svg" ${size}><defs>${paintsOf(layer, shapes)}</defs>${layer}</svg>`,
  )
  const canvas = document.createElement('canvas')
  canvas.width = pixelsAcross()
  canvas.height = (canvas.width * CARD_BOX_HEIGHT) / CARD_BOX_WIDTH
  for (const layer of layers) {
    const drawing = await loaded(new Blob([layer], { type: 'image/svg+xml' }))
    await stillMoment()
    canvas.getContext('2d')?.drawImage(drawing, 0, 0, canvas.width, canvas.height)
    URL.revokeObjectURL(drawing.src)
    await stillMoment()
  }
  return loaded(await packed(canvas))
}

async function loaded(content: Blob): Promise<HTMLImageElement> {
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

const packed = (canvas: HTMLCanvasElement) =>
  new Promise<Blob>((resolve, reject) => {
    canvas.toBlob((blob) => (blob ? resolve(blob) : reject(new Error('The browser gives no picture'))))
  })

/**
 * Time without input after which the player counts as idle. It is longer than the pause between two swipes or key
 * presses.
 */
const HAND_RESTS_AFTER_MS = 700
let handMovedAt = Number.NEGATIVE_INFINITY

if (typeof window !== 'undefined')
  for (const sign of ['pointerdown', 'pointermove', 'touchmove', 'scroll', 'keydown'])
    window.addEventListener(sign, ({ timeStamp }) => (handMovedAt = timeStamp), { capture: true, passive: true })

const isHandAtWork = () => performance.now() - handMovedAt < HAND_RESTS_AFTER_MS

/**
 * Resolves once the browser is idle, no card is moving, and the player is neither swiping nor typing. Callers then run
 * a step that can block a slow phone for a tenth of a second.
 */
export async function stillMoment(): Promise<void> {
  await quietMoment()
  while (isHandAtWork() || somethingMoves()) {
    await new Promise((resolve) => setTimeout(resolve, 250))
    await quietMoment()
  }
}

/**
 * Maximum duration of animations that count as movement. Longer ones are backgrounds or countdowns, which would never
 * let the page be idle.
 */
const LONGEST_MOVE_MS = 5000

function somethingMoves(): boolean {
  return document
    .getAnimations()
    .some(
      ({ playState, effect }) =>
        playState === 'running' && Number(effect?.getComputedTiming().endTime) <= LONGEST_MOVE_MS,
    )
}
