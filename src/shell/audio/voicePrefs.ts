import * as v from 'valibot'
import { createLocalRecord } from '../storage/localRecord'

/** Whether the player hears the voices of friends at a table. Independent of the sound effects and the music. */
export const voicePrefs = createLocalRecord({
  key: 'velmora304.voice.prefs.v1',
  owner: 'device',
  schema: v.object({ voicesOn: v.fallback(v.boolean(), true) }),
  initial: () => ({ voicesOn: true }),
})
