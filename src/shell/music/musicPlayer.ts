import type { Loop } from './instruments'
import type { MusicTrack } from './tracks'

type PlayingTrack = { source: AudioBufferSourceNode; gain: GainNode; stopTimer?: ReturnType<typeof setTimeout> }

type MusicDependencies = {
  compose: (track: MusicTrack) => Promise<Loop>
  /** Returns the page's audio context, or undefined until the browser allows sound. */
  audio: () => AudioContext | undefined
  /** Returns the current music volume; 0 if music must be silent. */
  volume: () => number
}

const FADE_SECONDS = 1.6
const CHUNK_SECONDS = 4

/** Copies the samples in chunks: copying a whole track at once blocks a slow phone for 250 ms. */
async function bufferOf(context: AudioContext, { rate, left, right }: Loop): Promise<AudioBuffer> {
  const buffer = context.createBuffer(2, left.length, rate)
  const [toLeft, toRight] = [buffer.getChannelData(0), buffer.getChannelData(1)]
  for (let from = 0; from < left.length; from += CHUNK_SECONDS * rate) {
    const to = from + CHUNK_SECONDS * rate
    toLeft.set(left.subarray(from, to), from)
    toRight.set(right.subarray(from, to), from)
    await new Promise((resolve) => setTimeout(resolve, 0))
  }
  return buffer
}

/**
 * Creates a player that plays only the most recently requested track. Different tracks cross-fade; the same track
 * continues without a break. Call `updatePlayback()` after the volume or the audio context has changed.
 */
export function createMusicPlayer({ compose, audio, volume }: MusicDependencies) {
  const playingTracks = new Map<MusicTrack, PlayingTrack>()
  const composing = new Set<MusicTrack>()
  let trackRequests: { track: MusicTrack }[] = []

  function fade(context: AudioContext, playingTrack: PlayingTrack, level: number) {
    playingTrack.gain.gain.setTargetAtTime(level, context.currentTime, FADE_SECONDS / 4)
  }

  function start(context: AudioContext, track: MusicTrack, buffer: AudioBuffer) {
    const source = context.createBufferSource()
    source.buffer = buffer
    source.loop = true
    const gain = context.createGain()
    gain.gain.value = 0
    source.connect(gain).connect(context.destination)
    source.start()
    playingTracks.set(track, { source, gain })
  }

  function end(track: MusicTrack, playingTrack: PlayingTrack) {
    playingTrack.source.stop()
    playingTrack.gain.disconnect()
    playingTracks.delete(track)
  }

  async function fetchTrack(context: AudioContext, track: MusicTrack) {
    if (composing.has(track)) return
    composing.add(track)
    try {
      const buffer = await bufferOf(context, await compose(track))
      composing.delete(track)
      if (requestedTrack() !== track) return
      start(context, track, buffer)
      updatePlayback()
    } catch {
      // The track stays in `composing`, so that a device on which composing fails does not retry.
    }
  }

  const requestedTrack = () => (volume() > 0 ? trackRequests.at(-1)?.track : undefined)

  function updatePlayback() {
    const context = audio()
    if (!context) return
    const track = requestedTrack()
    for (const [name, playingTrack] of playingTracks) {
      clearTimeout(playingTrack.stopTimer)
      fade(context, playingTrack, name === track ? volume() : 0)
      if (name !== track) playingTrack.stopTimer = setTimeout(end, FADE_SECONDS * 1000, name, playingTrack)
    }
    if (track && !playingTracks.has(track)) void fetchTrack(context, track)
  }

  return {
    updatePlayback,
    /** Requests a track. Returns a function that cancels the request. */
    requestTrack(track: MusicTrack): () => void {
      const trackRequest = { track }
      trackRequests.push(trackRequest)
      updatePlayback()
      return () => {
        trackRequests = trackRequests.filter((other) => other !== trackRequest)
        updatePlayback()
      }
    },
    stop() {
      trackRequests = []
      updatePlayback()
    },
  }
}
