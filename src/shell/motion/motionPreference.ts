import * as v from 'valibot'
import { switchMotionOff } from '../hooks/useMediaQuery'
import { createLocalRecord } from '../storage/localRecord'
import { MOTION_KEY } from './applyReducedMotionEarly'
import { overrideMotionQueries } from './mediaQueryOverrides'

/** The player's own setting for reduced motion, independent of the device's setting. */
export const motionPreference = createLocalRecord({
  key: MOTION_KEY,
  owner: 'device',
  schema: v.object({ reduced: v.fallback(v.boolean(), false) }),
  initial: () => ({ reduced: false }),
})

/** Turns reduced motion on or off without changing the player's saved setting. */
export function setReducedMotion(isReduced: boolean) {
  switchMotionOff(isReduced)
  overrideMotionQueries(isReduced)
}

/** Applies the player's setting now and after each change. */
export function applyMotionPreference(): () => void {
  const apply = () => setReducedMotion(motionPreference.read().reduced)
  apply()
  return motionPreference.subscribe(apply)
}
