/*
 * Runs `playTickChime` on fake timers, with the engine and the audio context replaced. Each tone
 * is recorded as its time and frequency, which shows the falling pitch, the cancellation and the
 * effect of muting.
 */
import { expect, test, vi } from 'vitest'
import { playTickChime } from './playTickChime'

const tones: [ms: number, hertz: number][] = []
let isMuted = false
vi.mock('./sfxEngine', () => ({ getSfxEngine: () => ({ isMuted: () => isMuted }) }))
vi.mock('./audioContext', () => ({
  withAudio: (sound: (context: unknown) => void) => {
    // One object serves as both oscillator and gain node, so the frequency can be read after the
    // callback returns.
    const audioNode = { frequency: { value: 0 }, connect: () => {}, start: () => {}, stop: () => {}, gain: {} }
    audioNode.gain = { setValueAtTime: () => {}, exponentialRampToValueAtTime: () => {} }
    sound({ currentTime: 0, createOscillator: () => audioNode, createGain: () => audioNode })
    tones.push([performance.now(), audioNode.frequency.value])
  },
}))

test('ticks descend in pitch, can be cancelled, and are silent while sound is off', () => {
  vi.useFakeTimers({ now: 0 })
  const silence = playTickChime([-5, 1330, 1400, 1470])
  vi.advanceTimersByTime(1350)
  silence()
  vi.advanceTimersByTime(1000)
  expect(tones).toEqual([
    [0, 240],
    [1330, 228],
  ])
  // The mute state is read when a tick is due.
  isMuted = true
  playTickChime([0])
  vi.advanceTimersByTime(100)
  expect(tones).toHaveLength(2)
})
