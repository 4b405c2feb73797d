import { withAudio } from './audioContext'
import { getSfxEngine } from './sfxEngine'

const SILENCE = 0.0001

function isMuted(): boolean {
  try {
    return getSfxEngine().isMuted()
  } catch {
    return false
  }
}

function playTone(hertz: number, durationMs: number, peak: number) {
  if (isMuted()) return
  try {
    withAudio((context) => {
      const oscillator = context.createOscillator()
      const volume = context.createGain()
      const start = context.currentTime
      const end = start + durationMs / 1000
      oscillator.type = 'sine'
      oscillator.frequency.value = hertz
      oscillator.connect(volume)
      volume.connect(context.destination)
      volume.gain.setValueAtTime(SILENCE, start)
      volume.gain.exponentialRampToValueAtTime(peak, start + 0.008)
      volume.gain.exponentialRampToValueAtTime(SILENCE, end)
      oscillator.start(start)
      oscillator.stop(end + 0.02)
    })
  } catch {
    // The device has no audio.
  }
}

/**
 * Plays one tick after each delay, each with a lower pitch than the previous one. Returns a function that cancels the
 * remaining ticks.
 */
export function playTickChime(delaysMs: readonly number[]): () => void {
  const ticks = delaysMs.map((delay, n) => setTimeout(() => playTone(240 - 12 * n, 70, 0.04), Math.max(0, delay)))
  return () => {
    for (const tick of ticks) clearTimeout(tick)
  }
}
