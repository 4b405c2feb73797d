import { quietMoment } from '../shell/hooks/moments'
import { CARD_BOX_HEIGHT, CARD_BOX_WIDTH } from './cardBox'
import { layersOf } from './drawingLayers'
import { paintsOf } from './sharedPaints'

/** Sufficient for phones with the highest pixel density. */
const MOST_PIXELS_ACROSS = 420

/**
 * Returns the width of the image in pixels. It is no larger than the largest card that uses it, since every pixel costs
 * paint time: 140 CSS pixels on normal pages, a seventh of the screen in the player's hand.
 */
function pixelsAcross(): number {
  const widest = Math.max(140, Math.max(window.screen.width, window.screen.height) / 7)
  return Math.min(MOST_PIXELS_ACROSS, Math.ceil(widest * window.devicePixelRatio))
}

/**
 * Converts SVG shapes to an image. The work is split into layers, and the function waits for the page to be idle
 * between all steps, since court cards have hundreds of shapes.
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

/** Longer than the pause between two swipes or two key presses. */
const HAND_RESTS_AFTER_MS = 700
let handMovedAt = Number.NEGATIVE_INFINITY

if (typeof window !== 'undefined')
  for (const sign of ['pointerdown', 'pointermove', 'touchmove', 'scroll', 'keydown'])
    window.addEventListener(sign, ({ timeStamp }) => (handMovedAt = timeStamp), { capture: true, passive: true })

const isHandAtWork = () => performance.now() - handMovedAt < HAND_RESTS_AFTER_MS

/**
 * Resolves once the browser is idle, no card is moving, and the player is neither swiping nor typing. The following
 * step can block a slow phone for a tenth of a second.
 */
export async function stillMoment(): Promise<void> {
  await quietMoment()
  while (isHandAtWork() || somethingMoves()) {
    await new Promise((resolve) => setTimeout(resolve, 250))
    await quietMoment()
  }
}

/** Longer animations are backgrounds or countdowns, which never leave the page idle. */
const LONGEST_MOVE_MS = 5000

function somethingMoves(): boolean {
  return document
    .getAnimations()
    .some(
      ({ playState, effect }) =>
        playState === 'running' && Number(effect?.getComputedTiming().endTime) <= LONGEST_MOVE_MS,
    )
}
