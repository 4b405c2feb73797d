import { quietMoment } from '../shell/hooks/moments'

/** On screens with fewer device pixels per CSS pixel, images of cards look blurred, so the SVG shapes are used. */
export const PICTURE_DENSITY = 1.5

const asked = new Set<string>()
/** Finished images by name. Keeping the elements prevents the browser from discarding the decoded images. */
const ready = new Map<string, HTMLImageElement>()

/** Returns the URL of a finished image. */
export function pictureOf(name: string): string | undefined {
  return ready.get(name)?.src
}

/**
 * Converts the shapes of a drawing to an image when the page is idle. If that fails, and on screens with a low pixel
 * density, cards keep using the shapes.
 */
export function takePicture(name: string, shapes: SVGGElement): void {
  if (asked.has(name) || window.devicePixelRatio < PICTURE_DENSITY) return
  asked.add(name)
  // The import waits for an idle moment, too, because cards are usually being dealt now.
  quietMoment()
    .then(() => import('./pictureFrom'))
    .then((makers) => makers.pictureFrom(shapes))
    .then(
      (image) => ready.set(name, image),
      () => undefined,
    )
}
