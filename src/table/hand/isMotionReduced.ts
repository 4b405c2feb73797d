import { prefersReducedMotion } from '../../shell/hooks/useMediaQuery'
import { findArtboard } from './findArtboard'

/** True if the device's settings, or the page around the table, ask for reduced motion. */
export function isMotionReduced(element: Element): boolean {
  return prefersReducedMotion() || findArtboard(element)?.dataset.reducedMotion === '1'
}
