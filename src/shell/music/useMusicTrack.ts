import { useEffect } from 'react'
import { withAudio } from '../audio/audioContext'
import type { Loop } from './instruments'
import { createMusicPlayer } from './musicPlayer'
import { getMusicPrefs, musicPrefs } from './musicPrefs'
import type { MusicTrack } from './tracks'

export type { MusicTrack } from './tracks'

function composeInWorker(track: MusicTrack): Promise<Loop> {
  return new Promise((resolve, reject) => {
    const worker = new Worker(new URL('./musicWorker.ts', import.meta.url), { type: 'module' })
    worker.onmessage = ({ data }: MessageEvent<Loop>) => {
      worker.terminate()
      resolve(data)
    }
    worker.onerror = (event) => {
      worker.terminate()
      reject(new Error(event.message))
    }
    worker.postMessage(track)
  })
}

let context: AudioContext | undefined

function audibleVolume(): number {
  const { muted, volume } = getMusicPrefs()
  return muted || document.hidden ? 0 : volume
}

const player = createMusicPlayer({
  compose: composeInWorker,
  audio: () => context,
  volume: audibleVolume,
})

const GESTURES = ['pointerdown', 'pointerup', 'keydown'] as const
let listening = false

/**
 * Starts music at the player's first touch, because browsers block it before. Music follows the settings and pauses
 * while the page is hidden. The browser's audio starts only if the music can be heard, because it uses the battery.
 */
function startMusicOnTouch() {
  if (listening) return
  listening = true
  const wake = () => {
    if (context || audibleVolume() === 0) return
    try {
      withAudio((audio) => {
        context = audio
        for (const gesture of GESTURES) window.removeEventListener(gesture, wake, true)
        player.updatePlayback()
      }, Number.POSITIVE_INFINITY)
    } catch {
      // The device has no audio.
    }
  }
  const update = () => {
    wake()
    player.updatePlayback()
  }
  musicPrefs.subscribe(update)
  document.addEventListener('visibilitychange', update)
  for (const gesture of GESTURES) window.addEventListener(gesture, wake, true)
  wake()
}

const controls = { stop: player.stop }

/**
 * Plays `track` while the calling component is mounted. The returned `stop` function stops the music of all components.
 */
export function useMusicTrack(track?: MusicTrack): { stop: () => void } {
  useEffect(() => {
    if (!track) return
    startMusicOnTouch()
    return player.requestTrack(track)
  }, [track])
  return controls
}
