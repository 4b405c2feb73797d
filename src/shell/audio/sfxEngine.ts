import { withAudio } from './audioContext'
import { createRecordedSound, findRecording, type RecordedSound } from './recordedSound'
import { playSfxTones, SFX_KEYS, type SfxKey } from './sfxTones'

export type { SfxKey } from './sfxTones'
export type SfxStatus = 'real' | 'placeholder'

export type SfxEngine = {
  play(key: SfxKey): void
  setMuted(muted: boolean): void
  isMuted(): boolean
  setVolume(volume: number): void
  /** Returns whether a sound is a recorded file ("real") or a synthesised tone ("placeholder"). */
  getStatus(key: SfxKey): SfxStatus
  getStatusSnapshot(): Record<SfxKey, SfxStatus>
}

type SfxOptions = {
  baseUrl?: string
  muted?: boolean
  volume?: number
  skipPreload?: boolean
  throttleMs?: number
  /** Names of the sounds for which the engine requests a recording. Default: all sounds. */
  recorded?: readonly string[]
}

/** Recordings are cut off after this time, because some are longer than their animation. */
const SFX_STOP_AFTER_MS: Partial<Record<SfxKey, number>> = {
  button_tap: 150,
  card_deal: 130,
  trump_lock: 500,
  trump_reveal: 3000,
}
const RECORDING_VOLUME = 0.55

export const clampVolume = (volume: number) => (Number.isFinite(volume) ? Math.min(1, Math.max(0, volume)) : 0)

export function createSfxEngine(options: SfxOptions = {}): SfxEngine {
  const inBrowser = typeof window !== 'undefined'
  const { baseUrl = '', skipPreload = !inBrowser, throttleMs = 60, recorded = SFX_KEYS } = options
  let muted = options.muted ?? true
  let volume = clampVolume(options.volume ?? 0.7)
  const lastPlays = new Map<SfxKey, number>()
  const recordings = new Map<SfxKey, RecordedSound>()

  async function probe(key: SfxKey) {
    try {
      const url = await findRecording(`${baseUrl}/audio/${key}`)
      if (url) recordings.set(key, createRecordedSound(url))
    } catch {
      // The browser cannot play recordings, so the synthesised tones are used.
    }
  }
  if (inBrowser && !skipPreload) for (const key of SFX_KEYS) if (recorded.includes(key)) void probe(key)

  const getStatus = (key: SfxKey): SfxStatus => (recordings.has(key) ? 'real' : 'placeholder')

  return {
    play(key) {
      if (muted || !inBrowser || !SFX_KEYS.includes(key)) return
      const now = performance.now()
      if (now - (lastPlays.get(key) ?? Number.NEGATIVE_INFINITY) < throttleMs) return
      lastPlays.set(key, now)
      try {
        const recording = recordings.get(key)
        if (recording) recording.play(volume * RECORDING_VOLUME, SFX_STOP_AFTER_MS[key])
        else withAudio((context) => playSfxTones(context, key, volume))
      } catch {
        // A failed sound must not interrupt the game.
      }
    },
    setMuted(next) {
      muted = Boolean(next)
      if (muted) for (const recording of recordings.values()) recording.stop()
    },
    isMuted: () => muted,
    setVolume(next) {
      volume = clampVolume(next)
    },
    getStatus,
    getStatusSnapshot: () =>
      Object.fromEntries(SFX_KEYS.map((key) => [key, getStatus(key)])) as Record<SfxKey, SfxStatus>,
  }
}

/** Names of the recordings in this build, so that pages do not request missing files. */
const INCLUDED_RECORDINGS = Object.keys(
  import.meta.glob('/public/audio/*.{mp3,m4a,ogg,wav}', { eager: true, query: '?url', import: 'default' }),
).map((path) => path.replace(/^.*\/|\.\w+$/g, ''))

let sharedEngine: SfxEngine | undefined

/** Returns the page's shared engine. It is muted until the player's settings are applied. */
export function getSfxEngine(): SfxEngine {
  sharedEngine ??= createSfxEngine({
    recorded: import.meta.env.VITE_RECORDED_SOUNDS === '1' ? SFX_KEYS : INCLUDED_RECORDINGS,
  })
  return sharedEngine
}
