import * as v from 'valibot'
import { createLocalRecord } from '../shell/storage/localRecord'

/** How much the table helps its player. */
export const tableAids = createLocalRecord({
  key: 'velmora304.tableAids.v1',
  of: 'device',
  schema: v.object({
    /** Cards that may be played stand out. */
    legalHighlight: v.fallback(v.boolean(), true),
    /** In practice the strongest of them is pointed out. */
    cardHint: v.fallback(v.boolean(), true),
  }),
  initial: () => ({ legalHighlight: true, cardHint: true }),
})
