import { whenIdle } from '../shell/hooks/scheduling'

/**
 * Minimum number of device pixels per CSS pixel that a screen needs to show cards as images. With fewer pixels, images
 * would look blurred, so the cards are shown as SVG shapes.
 */
export const MIN_PIXEL_DENSITY = 1.5

const requestedImages = new Set<string>()
/** Finished images by name. Keeping the elements prevents the browser from discarding the decoded images. */
const loadedImages = new Map<string, HTMLImageElement>()

/** Returns the URL of a finished image. */
export function imageUrlOf(name: string): string | undefined {
  return loadedImages.get(name)?.src
}

/**
 * Converts the SVG shapes of a drawing to an image once the page is idle. Cards keep using the shapes if the conversion
 * fails, or if the screen has a low pixel density.
 */
export function convertToImage(name: string, shapes: SVGGElement): void {
  if (requestedImages.has(name) || window.devicePixelRatio < MIN_PIXEL_DENSITY) return
  requestedImages.add(name)
  // The module is loaded only once the page is idle, because this function is usually called while cards are being
  // dealt.
  whenIdle()
    .then(() => import('./imageFromShapes'))
    .then((module) => module.imageFromShapes(shapes))
    .then(
      (image) => loadedImages.set(name, image),
      () => undefined,
    )
}
