import { ARTBOARD_WIDTH } from '../stage/tableGeometry'

/** The artboard that an element lies on: several tables may share a page. */
export function artboardOf(element: Element): HTMLElement | null {
  return element.closest<HTMLElement>('.pt-artboard')
}

/** Screen pixels to one unit of the artboard. */
export function artboardScaleAt(element: Element): number {
  const scale = (artboardOf(element)?.getBoundingClientRect().width ?? 0) / ARTBOARD_WIDTH
  return Number.isFinite(scale) && scale > 0 ? scale : 1
}
