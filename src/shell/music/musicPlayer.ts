import type { Loop } from './instruments'
import type { MusicTrack } from './tracks'

type Voice = { source: AudioBufferSourceNode; gain: GainNode; ending?: ReturnType<typeof setTimeout> }

type MusicOutside = {
  compose: (track: MusicTrack) => Promise<Loop>
  /** Returns the page's audio context, or undefined until the browser allows sound. */
  audio: () => AudioContext | undefined
  /** Returns the current music volume; 0 if music must be silent. */
  volume: () => number
}

const FADE_SECONDS = 1.6
const PIECE_SECONDS = 4

/** Copies the samples in chunks: copying a whole track at once blocks a slow phone for 250 ms. */
async function bufferOf(context: AudioContext, { rate, left, right }: Loop): Promise<AudioBuffer> {
  const buffer = context.createBuffer(2, left.length, rate)
  const [toLeft, toRight] = [buffer.getChannelData(0), buffer.getChannelData(1)]
  for (let from = 0; from < left.length; from += PIECE_SECONDS * rate) {
    const to = from + PIECE_SECONDS * rate
    toLeft.set(left.subarray(from, to), from)
    toRight.set(right.subarray(from, to), from)
    await new Promise((resolve) => setTimeout(resolve, 0))
  }
  return buffer
}

/**
 * Plays one track at a time, requested by the page that opened last. Different tracks cross-fade; the same track
 * continues without a break. Call `settle()` after the volume or the audio context has changed.
 */
export function createMusicPlayer({ compose, audio, volume }: MusicOutside) {
  const voices = new Map<MusicTrack, Voice>()
  const composing = new Set<MusicTrack>()
  let wishes: { track: MusicTrack }[] = []

  function fade(context: AudioContext, voice: Voice, level: number) {
    voice.gain.gain.setTargetAtTime(level, context.currentTime, FADE_SECONDS / 4)
  }

  function start(context: AudioContext, track: MusicTrack, buffer: AudioBuffer) {
    const source = context.createBufferSource()
    source.buffer = buffer
    source.loop = true
    const gain = context.createGain()
    gain.gain.value = 0
    source.connect(gain).connect(context.destination)
    source.start()
    voices.set(track, { source, gain })
  }

  function end(track: MusicTrack, voice: Voice) {
    voice.source.stop()
    voice.gain.disconnect()
    voices.delete(track)
  }

  async function fetchTrack(context: AudioContext, track: MusicTrack) {
    if (composing.has(track)) return
    composing.add(track)
    try {
      const buffer = await bufferOf(context, await compose(track))
      composing.delete(track)
      if (wanted() !== track) return
      start(context, track, buffer)
      settle()
    } catch {
      // The track stays in `composing`, so that a device on which composing fails does not retry.
    }
  }

  const wanted = () => (volume() > 0 ? wishes.at(-1)?.track : undefined)

  function settle() {
    const context = audio()
    if (!context) return
    const track = wanted()
    for (const [name, voice] of voices) {
      clearTimeout(voice.ending)
      fade(context, voice, name === track ? volume() : 0)
      if (name !== track) voice.ending = setTimeout(end, FADE_SECONDS * 1000, name, voice)
    }
    if (track && !voices.has(track)) void fetchTrack(context, track)
  }

  return {
    settle,
    /** Requests a track. Returns a function that cancels the request. */
    want(track: MusicTrack): () => void {
      const wish = { track }
      wishes.push(wish)
      settle()
      return () => {
        wishes = wishes.filter((other) => other !== wish)
        settle()
      }
    },
    stop() {
      wishes = []
      settle()
    },
  }
}
