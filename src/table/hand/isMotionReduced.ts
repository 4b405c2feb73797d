import { prefersReducedMotion } from '../../shell/hooks/useMediaQuery'
import { artboardOf } from './artboardOf'

/** True if the device's settings, or the page around the table, ask for reduced motion. */
export function isMotionReduced(element: Element): boolean {
  return prefersReducedMotion() || artboardOf(element)?.dataset.reducedMotion === '1'
}
