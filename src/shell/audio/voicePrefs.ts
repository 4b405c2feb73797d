import * as v from 'valibot'
import { createLocalRecord } from '../storage/localRecord'

const schema = v.object({
  voicesOn: v.fallback(v.boolean(), true),
  /** True if one button has muted the sound and the voices together. They also come back together. */
  isMutedWithSound: v.fallback(v.optional(v.boolean()), undefined),
})

/** Whether the player hears the voices of friends at a table. Independent of the sound effects and the music. */
export const voicePrefs = createLocalRecord<v.InferOutput<typeof schema>>({
  key: 'velmora304.voice.prefs.v1',
  owner: 'device',
  schema,
  initial: () => ({ voicesOn: true }),
})
