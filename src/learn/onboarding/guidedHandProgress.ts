import * as v from 'valibot'
import { createLocalRecord } from '../../shell/storage/localRecord'

/** The player's position in the guided hand, stored so that the hand can be resumed in this tab. */
export const guidedHandProgress = createLocalRecord<number>({
  key: 'velmora304.firstLesson.v1',
  schema: v.fallback(v.number(), 0),
  initial: () => 0,
  area: 'session',
})
