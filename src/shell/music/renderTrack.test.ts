/*
 * Checks the written scores and the sound rendered from them. One test pins down the melody
 * notation, and the others run once for each track in `SCORES`: first the text is compared with
 * its chords, then the whole loop is rendered and its samples are measured.
 */
import { setFlagsFromString } from 'node:v8'
import { describe, expect, test } from 'vitest'
import { renderTrack } from './renderTrack'
import { parseMelody } from './score'
import { CHORDS, type MusicTrack, SCORES } from './tracks'

// The configuration of the tests switches off V8's optimising compilers, but rendering a track takes twice as long without
// them.
setFlagsFromString('--opt')

test('a melody is parsed into pitches, lengths and grace notes', () => {
  // The bar line takes up no step, so `P,` starts at step 4. A hold lengthens the note before it,
  // and `D/S'` keeps D as the start of the slide.
  expect(parseMelody("S - . D/S' | P, -")).toEqual([
    { ratio: 1, at: 0, steps: 2 },
    { ratio: 2, at: 3, steps: 1, slideFromRatio: 5 / 3 },
    { ratio: 0.75, at: 4, steps: 2 },
  ])
})

describe.each(Object.keys(SCORES) as MusicTrack[])('%s', (track) => {
  const score = SCORES[track]
  const chords = score.chords.split(/\s+/)

  test('every melody has eight steps per bar, and every chord exists', () => {
    // A track without a flute checks its harp twice.
    for (const line of [score.harp, score.flute ?? score.harp]) {
      const bars = line.trim().split(/\s*\|\s*|\s*\n\s*/)
      expect(bars.length).toBe(chords.length)
      for (const bar of bars) expect(bar.split(/\s+/).length, bar).toBe(8)
    }
    for (const chord of chords) expect(CHORDS).toHaveProperty(chord)
  })

  // Rendering takes seconds of processor time, and much longer beside other work.
  test('the loop has no audible seam, and is neither silent nor distorted', { timeout: 120_000 }, () => {
    const { left, right } = renderTrack(track)
    for (const side of [left, right]) {
      let widest = 0
      let peak = 0
      for (let index = 1; index < side.length; index++) {
        widest = Math.max(widest, Math.abs(side[index]! - side[index - 1]!))
        peak = Math.max(peak, Math.abs(side[index]!))
      }
      // The loop jumps from its last sample to its first, and a large jump there would click. It
      // must stay below a quarter of the largest step between neighbouring samples.
      expect(Math.abs(side[0]! - side.at(-1)!)).toBeLessThan(widest / 4)
      expect(peak).toBeGreaterThan(0.3)
      expect(peak).toBeLessThan(0.9)
    }
  })
})
