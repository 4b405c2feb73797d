import { quietMoment } from '../shell/hooks/moments'

/**
 * Minimum number of device pixels per CSS pixel for which cards are shown as images. On other screens, images look
 * blurred and the SVG shapes are used.
 */
export const PICTURE_DENSITY = 1.5

const asked = new Set<string>()
/** Finished images by name. Keeping the elements prevents the browser from discarding the decoded images. */
const ready = new Map<string, HTMLImageElement>()

/** Returns the URL of a finished image. */
export function pictureOf(name: string): string | undefined {
  return ready.get(name)?.src
}

/**
 * Converts the SVG shapes of a drawing to an image once the page is idle. Cards keep using the shapes if the conversion
 * fails, or if the screen has a low pixel density.
 */
export function takePicture(name: string, shapes: SVGGElement): void {
  if (asked.has(name) || window.devicePixelRatio < PICTURE_DENSITY) return
  asked.add(name)
  // The module is also loaded only when the page is idle, because this function is usually called while cards are being
  // dealt.
  quietMoment()
    .then(() => import('./pictureFrom'))
    .then((makers) => makers.pictureFrom(shapes))
    .then(
      (image) => ready.set(name, image),
      () => undefined,
    )
}
