import * as v from 'valibot'
import { switchMotionOff } from '../hooks/useMediaQuery'
import { createLocalRecord } from '../storage/localRecord'
import { MOTION_KEY } from './stillFromStart'
import { answerStillPage } from './styleSheetQuestions'

/** The player's wish for a still page, whatever the device says. */
export const motionPreference = createLocalRecord({
  key: MOTION_KEY,
  of: 'device',
  schema: v.object({ reduced: v.fallback(v.boolean(), false) }),
  initial: () => ({ reduced: false }),
})

/** Stills the page until the next call, whatever was wished for. */
export function stillPage(isStill: boolean) {
  switchMotionOff(isStill)
  answerStillPage(isStill)
}

/** Puts the wish on the page now, and whenever it changes. */
export function followMotionPreference(): () => void {
  const apply = () => stillPage(motionPreference.read().reduced)
  apply()
  return motionPreference.subscribe(apply)
}
