import { prefersReducedMotion } from '../../shell/hooks/useMediaQuery'
import { artboardOf } from './artboardOf'

/** Whether the player's device, or the page that shows the table, wants little motion. */
export function isMotionReduced(element: Element): boolean {
  return prefersReducedMotion() || artboardOf(element)?.dataset.reducedMotion === '1'
}
