/*
 * Keeps the mute switch and the music volume in a local record for the device. Reads go through
 * the schema's types, and updates merge a partial change into the stored settings.
 */
import * as v from 'valibot'
import { clampVolume } from '../audio/sfxEngine'
import { createLocalRecord } from '../storage/localRecord'

export const DEFAULT_MUSIC_VOLUME = 0.3

/**
 * The fallbacks apply to each field separately: a volume stored as text becomes 0.3, while a valid
 * `muted` is kept.
 */
const schema = v.object({
  muted: v.fallback(v.boolean(), false),
  volume: v.fallback(v.pipe(v.number(), v.transform(clampVolume)), DEFAULT_MUSIC_VOLUME),
})

export type MusicPrefs = v.InferOutput<typeof schema>

export const musicPrefs = createLocalRecord<MusicPrefs>({
  key: 'velmora304.music.prefs.v1',
  owner: 'device',
  schema,
  initial: () => ({ muted: false, volume: DEFAULT_MUSIC_VOLUME }),
})

export const getMusicPrefs = () => musicPrefs.read()

/** Updates some of the settings. The music changes immediately. */
export function updateMusicPrefs(change: Partial<MusicPrefs>): MusicPrefs {
  // Fields left out of `change` keep their stored value, and an explicit `false` still unmutes
  // because `??` passes it through.
  musicPrefs.update((prefs) => ({
    muted: change.muted ?? prefs.muted,
    volume: change.volume === undefined ? prefs.volume : clampVolume(change.volume),
  }))
  return musicPrefs.read()
}

// Other names of these functions, used by tests.
export { getMusicPrefs as getMusicSettings, updateMusicPrefs as setMusicSettings }
