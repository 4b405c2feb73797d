/*
 * Checks the player's playback rules against a fake audio context, with fake timers in place of
 * real fades. `room()` builds a player whose dependencies read local variables, and each test
 * changes these through `set` or by requesting and cancelling tracks. The fake nodes write fade
 * targets into `playing`, and `composed` records the order of composing, so the tests compare
 * plain lists and no sound is produced.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createMusicPlayer } from './musicPlayer'
import type { MusicTrack } from './tracks'

/** Fake audio that records the volume to which each track is fading. */
function room() {
  // Maps a track to its latest fade target. An entry appears with the first fade and goes when the
  // source stops, so a track at 0 is still fading out.
  const playing = new Map<string, number>()
  let isAllowed = true
  let volume = 0.3
  const composed: string[] = []
  const context = {
    currentTime: 0,
    destination: {},
    createBuffer: (_channels: number, length: number) => ({ length, getChannelData: () => new Float32Array(length) }),
    createBufferSource: () => {
      const source = {
        buffer: { length: 0 },
        connect(gain: { name: string }) {
          // The length is the track's position in `composed`, counted from 1: a buffer of length 2
          // belongs to `composed[1]`. This works only because the player sets `source.buffer`
          // before it connects the source.
          gain.name = composed[source.buffer.length - 1]!
          return gain
        },
        start() {},
        stop: () => playing.delete(composed[source.buffer.length - 1]!),
      }
      return source
    },
    createGain: () => {
      const node = {
        name: '',
        connect() {},
        disconnect() {},
        gain: { value: 0, setTargetAtTime: (level: number) => playing.set(node.name, level) },
      }
      return node
    },
  }
  const player = createMusicPlayer({
    async compose(track: MusicTrack) {
      // Each track gets a different length, by which the test recognises the track.
      const length = composed.push(track)
      return { rate: 24_000, left: new Float32Array(length), right: new Float32Array(length) }
    },
    audio: () => (isAllowed ? (context as unknown as AudioContext) : undefined),
    volume: () => volume,
  })
  // The player does not notice changed dependencies by itself, so each change is followed by
  // `updatePlayback()`. A volume of 0 is kept, because `??` skips only null and undefined.
  const set = (change: { allowed?: boolean; volume?: number }) => {
    isAllowed = change.allowed ?? isAllowed
    volume = change.volume ?? volume
    player.updatePlayback()
  }
  return { player, playing, composed, set }
}

/**
 * Ten milliseconds let composing and the zero-delay timer after the copied chunk finish, but end
 * well before the 1.6-second fade.
 */
const waitBriefly = () => vi.advanceTimersByTimeAsync(10)
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('the same track continues when the page changes; a different track cross-fades', async () => {
  const { player, playing, composed } = room()
  const leaveLobby = player.requestTrack('main_theme_loop')
  await waitBriefly()
  leaveLobby()
  expect([...playing]).toEqual([['main_theme_loop', 0]])
  const leaveNext = player.requestTrack('main_theme_loop')
  // Five seconds outlast the stop timer that `leaveLobby` set. The track survives because the new
  // request cleared that timer.
  await vi.advanceTimersByTimeAsync(5000)
  expect([...playing]).toEqual([['main_theme_loop', 0.3]])
  leaveNext()
  player.requestTrack('tournament_theme_loop')
  await waitBriefly()
  expect([...playing]).toEqual([
    ['main_theme_loop', 0],
    ['tournament_theme_loop', 0.3],
  ])
  await vi.advanceTimersByTimeAsync(5000)
  expect([...playing.keys()]).toEqual(['tournament_theme_loop'])
  expect(composed).toEqual(['main_theme_loop', 'tournament_theme_loop'])
})

test('no music is composed while music is off or the browser blocks sound', async () => {
  const { player, playing, composed, set } = room()
  set({ allowed: false, volume: 0 })
  player.requestTrack('main_theme_loop')
  // Sound is now allowed, but the volume is still 0, so no track counts as requested. The request
  // itself stays stored, and the later change to 0.5 starts it.
  set({ allowed: true })
  await waitBriefly()
  expect(composed).toEqual([])
  set({ volume: 0.5 })
  await waitBriefly()
  expect([...playing]).toEqual([['main_theme_loop', 0.5]])
})

test('stop also cancels a track that is still being composed', async () => {
  const { player, playing } = room()
  const stopTrack = player.requestTrack('main_theme_loop')
  player.stop()
  await waitBriefly()
  // Cancelling after `stop()` filters a list that is already empty, so it must not bring the track
  // back.
  stopTrack()
  await waitBriefly()
  expect([...playing]).toEqual([])
})
