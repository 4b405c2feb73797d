import { prefersReducedMotion } from '../../shell/hooks/useMediaQuery'
import { artboardOf } from './artboardOf'

/** By the player's device, or by the page that shows the table. */
export function isMotionReduced(element: Element): boolean {
  return prefersReducedMotion() || artboardOf(element)?.dataset.reducedMotion === '1'
}
