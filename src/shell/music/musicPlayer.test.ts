import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createMusicPlayer } from './musicPlayer'
import type { MusicTrack } from './tracks'

/** The level that every playing source is fading to, by the name of its track. */
function room() {
  const playing = new Map<string, number>()
  let allowed = true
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
      // the length of the sound tells the tracks apart
      const length = composed.push(track)
      return { rate: 24_000, left: new Float32Array(length), right: new Float32Array(length) }
    },
    audio: () => (allowed ? (context as unknown as AudioContext) : undefined),
    volume: () => volume,
  })
  const set = (change: { allowed?: boolean; volume?: number }) => {
    allowed = change.allowed ?? allowed
    volume = change.volume ?? volume
    player.settle()
  }
  return { player, playing, composed, set }
}

const soon = () => vi.advanceTimersByTimeAsync(10)
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('a page change with the same music lets it play on; another track fades over', async () => {
  const { player, playing, composed } = room()
  const leaveLobby = player.want('main_theme_loop')
  await soon()
  leaveLobby()
  expect([...playing]).toEqual([['main_theme_loop', 0]])
  const leaveNext = player.want('main_theme_loop')
  await vi.advanceTimersByTimeAsync(5000)
  expect([...playing]).toEqual([['main_theme_loop', 0.3]])
  leaveNext()
  player.want('tournament_theme_loop')
  await soon()
  expect([...playing]).toEqual([
    ['main_theme_loop', 0],
    ['tournament_theme_loop', 0.3],
  ])
  await vi.advanceTimersByTimeAsync(5000)
  expect([...playing.keys()]).toEqual(['tournament_theme_loop'])
  expect(composed).toEqual(['main_theme_loop', 'tournament_theme_loop'])
})

test('nothing is composed for a player who has music off, or before the browser allows sound', async () => {
  const { player, playing, composed, set } = room()
  set({ allowed: false, volume: 0 })
  player.want('main_theme_loop')
  set({ allowed: true })
  await soon()
  expect(composed).toEqual([])
  set({ volume: 0.5 })
  await soon()
  expect([...playing]).toEqual([['main_theme_loop', 0.5]])
})

test('stop ends the music for good, also when the track was still being composed', async () => {
  const { player, playing } = room()
  const leave = player.want('main_theme_loop')
  player.stop()
  await soon()
  leave()
  await soon()
  expect([...playing]).toEqual([])
})
