// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { SfxKey } from './sfxEngine'

/** A fake audio context that records the frequencies of all started tones. */
function fakeAudio() {
  // Filled by `start`, so an oscillator that is created but not started does not count.
  const startedFrequencies: number[] = []
  const gains: number[] = []
  // Returns the target, because the tones are wired with chained `connect` calls.
  const node = () => ({ connect: (to: unknown) => to })
  class FakeContext {
    state = 'running'
    currentTime = 0
    destination = {}
    createOscillator() {
      let hz = 0
      const frequency = { setValueAtTime: (value: number) => (hz = value) }
      return { ...node(), frequency, start: () => startedFrequencies.push(hz), stop() {} }
    }
    createGain() {
      const gain = {
        setValueAtTime() {},
        // The linear ramp leads to the peak, so this records volume times tone peak.
        linearRampToValueAtTime: (peak: number) => gains.push(peak),
        exponentialRampToValueAtTime() {},
      }
      return { ...node(), gain }
    }
  }
  return { FakeContext, heard: startedFrequencies, gains }
}

/** Serves the given recordings, and the HTML page for all other paths, as some hosts do. */
function serve(...files: string[]) {
  const requestedUrls: string[] = []
  vi.stubGlobal('fetch', async (url: string) => {
    requestedUrls.push(url)
    // Every path answers with status 200, so only the content type tells a recording from a page.
    return new Response(null, { headers: { 'content-type': files.includes(url) ? 'audio/mpeg' : 'text/html' } })
  })
  return requestedUrls
}

/**
 * Refilled in place before each test, so tests must read the arrays through `audio` to see the
 * current ones.
 */
const audio = { ...fakeAudio() }

beforeEach(() => {
  // The audio context and the shared engine are module variables and would otherwise carry over to
  // the next test.
  vi.resetModules()
  // The throttle, the resume limit and the cut-off depend on these functions, so tests move time
  // by hand.
  vi.useFakeTimers({ toFake: ['performance', 'setTimeout', 'clearTimeout'] })
  Object.assign(audio, fakeAudio())
  vi.stubGlobal('AudioContext', audio.FakeContext)
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
  localStorage.clear()
})

const open = async () => (await import('./sfxEngine')).createSfxEngine

test('every sound plays without a recording, and none while muted', async () => {
  const { SFX_KEYS } = await import('./sfxTones')
  const engine = (await open())({ skipPreload: true })
  // Muted calls return before the throttle notes their time, so the same keys can play right after
  // unmuting.
  for (const key of SFX_KEYS) engine.play(key)
  expect(audio.heard).toEqual([])
  engine.setMuted(false)
  for (const key of SFX_KEYS) {
    const before = audio.heard.length
    engine.play(key)
    expect(audio.heard.length, key).toBeGreaterThan(before)
  }
})

// The throttle is 60 ms per key. The tap at 30 ms is dropped and does not restart the interval, so
// the one at 60 ms plays.
test('the same sound in quick succession plays once; different sounds play together', async () => {
  const engine = (await open())({ skipPreload: true, muted: false })
  engine.play('button_tap')
  vi.advanceTimersByTime(30)
  engine.play('button_tap')
  engine.play('bid_confirm')
  expect(audio.heard).toEqual([880, 523])
  vi.advanceTimersByTime(30)
  engine.play('button_tap')
  expect(audio.heard).toEqual([880, 523, 880])
})

// Volume 2 becomes 1, which gives the tap its full peak of 0.1. NaN becomes 0, so no tone is
// created, yet the engine does not count as muted.
test('the volume is clamped to its range, and an invalid number means silence', async () => {
  const engine = (await open())({ skipPreload: true, muted: false, throttleMs: 0 })
  engine.setVolume(2)
  engine.play('button_tap')
  expect(audio.gains).toEqual([0.1])
  engine.setVolume(Number.NaN)
  engine.play('button_tap')
  expect(audio.gains).toEqual([0.1])
  expect(engine.isMuted()).toBe(false)
})

test('sounds requested while the browser blocks audio are not played later', async () => {
  let resumeAudio = () => {}
  class Sleeping extends audio.FakeContext {
    override state = 'suspended'
    resume = () => new Promise<void>((resolve) => (resumeAudio = resolve))
  }
  vi.stubGlobal('AudioContext', Sleeping)
  const engine = (await open())({ skipPreload: true, muted: false })
  engine.play('card_deal')
  vi.advanceTimersByTime(900)
  // Requested and resumed at the same fake time, so its wait of 0 ms is within the limit of 250
  // ms.
  engine.play('bid_confirm')
  resumeAudio()
  await Promise.resolve()
  expect(audio.heard).toEqual([523])
})

test('recordings are found by their extension; an HTML page does not count as a recording', async () => {
  const playedSources: string[] = []
  const pauses = vi.spyOn(HTMLMediaElement.prototype, 'pause').mockImplementation(() => {})
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockImplementation(async function (this: HTMLMediaElement) {
    playedSources.push(this.src)
  })
  const requestedUrls = serve('/audio/trump_reveal.m4a', '/audio/card_play.wav')
  const engine = (await open())({ muted: false, throttleMs: 0 })
  // `.wav` is the last extension tried, so `card_play` needs four requests. By then
  // `trump_reveal`, found at its second, is ready too.
  await vi.waitFor(() => expect(engine.getStatus('card_play')).toBe('real'))
  const real = Object.entries(engine.getStatusSnapshot()).filter(([, status]) => status === 'real')
  expect(real.map(([key]) => key)).toEqual(['card_play', 'trump_reveal'])
  expect(requestedUrls.filter((url) => url.includes('trump_reveal'))).toEqual([
    '/audio/trump_reveal.mp3',
    '/audio/trump_reveal.m4a',
  ])
  for (const key of ['trump_reveal', 'card_play'] satisfies SfxKey[]) engine.play(key)
  expect(playedSources.length).toBe(2)
  expect(audio.heard).toEqual([])
  vi.advanceTimersByTime(2999)
  expect(pauses).not.toHaveBeenCalled()
  // Only `trump_reveal` has a cut-off, at 3000 ms. `card_play` has none, so there is one pause
  // however long the test waits.
  vi.advanceTimersByTime(10_000)
  expect(pauses).toHaveBeenCalledOnce()
})

test('the shared engine uses the saved settings, field by field', async () => {
  // The invalid volume falls back to 0.7 and the missing haptics field to true, while the valid
  // `soundOn` is kept.
  localStorage.setItem('velmora304.audio.prefs.v1', '{"soundOn":false,"soundVolume":"loud"}')
  const { getSfxEngine } = await import('./sfxEngine')
  const { loadAndApplyAudioPrefs, updateAudioPrefs } = await import('./audioPrefs')
  expect(loadAndApplyAudioPrefs()).toEqual({ soundOn: false, hapticsOn: true, soundVolume: 0.7 })
  expect(getSfxEngine().isMuted()).toBe(true)
  expect(updateAudioPrefs({ soundOn: true, soundVolume: 5 })).toEqual({
    soundOn: true,
    hapticsOn: true,
    soundVolume: 1,
  })
  expect(getSfxEngine().isMuted()).toBe(false)
  updateAudioPrefs({ hapticsOn: false })
  expect(JSON.parse(localStorage.getItem('velmora304.audio.prefs.v1') ?? '')).toEqual({
    soundOn: true,
    hapticsOn: false,
    soundVolume: 1,
  })
})
