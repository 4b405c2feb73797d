import type { Loop } from './instruments'
import type { MusicTrack } from './tracks'

type Voice = { source: AudioBufferSourceNode; gain: GainNode; ending?: ReturnType<typeof setTimeout> }

type MusicOutside = {
  compose: (track: MusicTrack) => Promise<Loop>
  /** The page's audio, or nothing until the browser allows sound. */
  audio: () => AudioContext | undefined
  /** How loud music may be now; 0 for silence. */
  volume: () => number
}

const FADE_SECONDS = 1.6
const PIECE_SECONDS = 4

/** Copied in pieces: a whole track at once would hold up a slow phone for a quarter of a second. */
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
 * Plays the track that the latest page asked for, one at a time. A change fades over; a page that asks for the track
 * of the one before it lets it play on. Call `settle` whenever something of the outside has changed.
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
      // stays among those being composed: a device that cannot compose it is not asked again and again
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
    /** Asks for a track until the answered function is called. */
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
