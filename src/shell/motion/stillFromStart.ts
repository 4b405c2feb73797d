import { readText } from '../storage/storage'
import { answerStillPage } from './styleSheetQuestions'

export const MOTION_KEY = 'velmora304.motion.v1'

/** What shows before the application is there follows the player's wish, too. The application reads it with all its care. */
export function stillFromStart() {
  if (readText(MOTION_KEY)?.includes('"reduced":true')) answerStillPage(true)
}
