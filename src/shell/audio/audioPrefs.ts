/*
 * Stores the sound, haptics and volume settings of the device and applies them to the shared sound
 * engine. The engine starts muted, so `loadAndApplyAudioPrefs` must run before saved settings are
 * heard. Updates are saved first and then read back, so the engine and the caller get the stored
 * values.
 */
import * as v from 'valibot'
import { createLocalRecord } from '../storage/localRecord'
import { clampVolume, getSfxEngine } from './sfxEngine'
import { voicePrefs } from './voicePrefs'

/**
 * Each field has its own fallback, so one invalid field does not reset the others. A volume
 * outside the range is clamped, not replaced: 5 becomes 1.
 */
const schema = v.object({
  soundOn: v.fallback(v.boolean(), true),
  hapticsOn: v.fallback(v.boolean(), true),
  soundVolume: v.fallback(v.pipe(v.number(), v.transform(clampVolume)), 0.7),
})

export type AudioPrefs = v.InferOutput<typeof schema>

/** Change these settings with `updateAudioPrefs` only, which also applies them. */
export const audioPrefs = createLocalRecord<AudioPrefs>({
  key: 'velmora304.audio.prefs.v1',
  owner: 'device',
  schema,
  initial: () => ({ soundOn: true, hapticsOn: true, soundVolume: 0.7 }),
})

function apply(prefs: AudioPrefs): AudioPrefs {
  const engine = getSfxEngine()
  engine.setMuted(!prefs.soundOn)
  engine.setVolume(prefs.soundVolume)
  return prefs
}

export const getAudioPrefs = () => audioPrefs.read()

/** Updates some of the settings and applies them immediately. Fields with an invalid type are ignored. */
export function updateAudioPrefs(change: Partial<AudioPrefs>): AudioPrefs {
  audioPrefs.update((prefs) => ({
    soundOn: typeof change.soundOn === 'boolean' ? change.soundOn : prefs.soundOn,
    hapticsOn: typeof change.hapticsOn === 'boolean' ? change.hapticsOn : prefs.hapticsOn,
    soundVolume: typeof change.soundVolume === 'number' ? clampVolume(change.soundVolume) : prefs.soundVolume,
  }))
  // Turning sound on also turns voices back on if they are marked as muted together with it.
  if (change.soundOn && voicePrefs.read().isMutedWithSound) voicePrefs.write({ voicesOn: true })
  return apply(audioPrefs.read())
}

export const loadAndApplyAudioPrefs = () => apply(audioPrefs.read())
