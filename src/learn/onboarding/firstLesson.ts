import * as v from 'valibot'
import { createLocalRecord } from '../../shell/storage/localRecord'

/** Where a new player of this tab stands in the guided hand, for whoever leaves it and comes back. */
export const firstLesson = createLocalRecord<number>({
  key: 'velmora304.firstLesson.v1',
  schema: v.fallback(v.number(), 0),
  initial: () => 0,
  area: 'session',
})
