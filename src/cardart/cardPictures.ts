import { quietMoment } from '../shell/hooks/moments'

/** With fewer pixels to a point a picture looks softer than the shapes. */
export const PICTURE_DENSITY = 1.5

const asked = new Set<string>()
/** Holding on to the loaded image keeps it at hand for the next card. */
const ready = new Map<string, HTMLImageElement>()

/** The address of a finished picture. */
export function pictureOf(name: string): string | undefined {
  return ready.get(name)?.src
}

/**
 * Makes a picture of shapes that are drawn now, when the table rests. Where that fails, the shapes go on serving.
 * So they do on coarse screens, which belong to machines that can afford the shapes.
 */
export function takePicture(name: string, shapes: SVGGElement): void {
  if (asked.has(name) || window.devicePixelRatio < PICTURE_DENSITY) return
  asked.add(name)
  // Even asking for the code waits: a deal is on its way.
  quietMoment()
    .then(() => import('./pictureFrom'))
    .then((makers) => makers.pictureFrom(shapes))
    .then(
      (image) => ready.set(name, image),
      () => undefined,
    )
}
