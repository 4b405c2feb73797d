import { readText } from '../storage/storage'
import { overrideMotionQueries } from './mediaQueryOverrides'

export const MOTION_KEY = 'velmora304.motion.v1'

/**
 * Applies the player's reduced motion setting to content that is shown before the application has loaded. The
 * application validates the stored setting later.
 */
export function applyReducedMotionEarly() {
  if (readText(MOTION_KEY)?.includes('"reduced":true')) overrideMotionQueries(true)
}
