import * as v from 'valibot'
import { createLocalRecord } from '../shell/storage/localRecord'

/** Settings for the help that a player gets during a match. */
export const tableHintSettings = createLocalRecord({
  key: 'velmora304.tableAids.v1',
  owner: 'device',
  schema: v.object({
    /** Highlights the cards that may be played. */
    legalHighlight: v.fallback(v.boolean(), true),
    /** Suggests the strongest playable card in practice matches. */
    cardHint: v.fallback(v.boolean(), true),
  }),
  initial: () => ({ legalHighlight: true, cardHint: true }),
})
