import { ARTBOARD_WIDTH } from '../stage/tableGeometry'

/** Returns the artboard that contains the element. A page can have several tables. */
export function findArtboard(element: Element): HTMLElement | null {
  return element.closest<HTMLElement>('.pt-artboard')
}

/** Returns the number of screen pixels per artboard pixel. */
export function artboardScaleAt(element: Element): number {
  const scale = (findArtboard(element)?.getBoundingClientRect().width ?? 0) / ARTBOARD_WIDTH
  return Number.isFinite(scale) && scale > 0 ? scale : 1
}
