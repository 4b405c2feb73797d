/*
 * Turns a written score into a stereo loop by adding one instrument after another to the same pair
 * of sample arrays. The number of chords fixes the length; each bar then gets its chord, drone,
 * harp accompaniment and drum, and the melodies are laid over the whole loop. Reverb follows once
 * all notes are present, and levelling comes last because it must measure the final sound.
 */
import { addDrumStroke, addFluteNote, addPluckedNote, addSustainedNote, HARP, type Loop, TANPURA } from './instruments'
import { addReverb } from './reverb'
import { type Note, parseMelody } from './score'
import { CHORDS, type MusicTrack, SCORES } from './tracks'

const RATE = 24_000
const STEPS_PER_BAR = 8
const LOUDNESS = 0.11
const PEAK = 0.85

/** Synthesises one pass of a track's loop. All tracks get the same loudness. */
export function renderTrack(track: MusicTrack): Loop {
  const score = SCORES[track]
  const chords = score.chords.split(/\s+/)
  // A step is half a beat, in seconds. At 74 beats per minute it lasts about 0.405 s and a bar
  // about 3.24 s, so 16 chords give a loop of about 51.9 s.
  const step = 30 / score.beatsPerMinute
  const bar = step * STEPS_PER_BAR
  const size = Math.round(chords.length * bar * RATE)
  const loop: Loop = { rate: RATE, left: new Float32Array(size), right: new Float32Array(size) }
  const { sa } = score
  const timeOf = (note: Note) => note.at * step

  for (const [index, name] of chords.entries()) {
    const start = index * bar
    // Chords use the melody notation, but only the ratios matter here: `m, D, S` gives 2/3, 5/6
    // and 1. The broken chord below needs three tones, because it reads places 0 to 2.
    const chord = parseMelody(CHORDS[name]!)
    for (const tone of chord) addSustainedNote(loop, bar, { hz: sa * tone.ratio, at: start, gain: 0.035 })
    for (const note of parseMelody(score.drone))
      addPluckedNote(loop, TANPURA, { hz: sa * note.ratio, at: start + timeOf(note), gain: 0.055, pan: -0.25 })
    // A quiet broken chord on the off-beats.
    for (const [order, place] of [0, 1, 2, 1].entries())
      addPluckedNote(loop, HARP, {
        hz: 2 * sa * chord[place]!.ratio,
        at: start + (order * 2 + 1) * step,
        gain: 0.06,
        pan: 0.4,
      })
    // The position in the text is the step within the bar, so strokes must be separated by single
    // spaces. Without a drum the only entry is an empty string, which matches no stroke.
    for (const [place, stroke] of (score.drum ?? '').split(' ').entries())
      if (stroke === 'D') addDrumStroke(loop, true, { hz: sa / 2, at: start + place * step, gain: 0.22 })
      else if (stroke === 't')
        addDrumStroke(loop, false, { hz: sa * 2, at: start + place * step, gain: 0.05, pan: 0.2 })
  }
  for (const note of parseMelody(score.harp)) {
    const at = timeOf(note)
    // The grace note is a separate, quieter pluck 70 ms before the main note.
    if (note.slideFromRatio)
      addPluckedNote(loop, HARP, { hz: 2 * sa * note.slideFromRatio, at: at - 0.07, gain: 0.11, pan: -0.1 })
    // Notes on the first step of a bar, such as steps 0, 8 and 16, are plucked harder.
    const accent = note.at % STEPS_PER_BAR === 0 ? 0.24 : 0.19
    addPluckedNote(loop, HARP, { hz: 2 * sa * note.ratio, at, gain: accent, pan: -0.1 })
  }
  for (const note of parseMelody(score.flute ?? ''))
    addFluteNote(
      loop,
      note.steps * step,
      { hz: 2 * sa * note.ratio, at: timeOf(note), gain: 0.085, pan: 0.15 },
      2 * sa * (note.slideFromRatio ?? note.ratio),
    )

  addReverb(loop, 0.07)
  level(loop)
  return loop
}

function level({ left, right }: Loop) {
  let squareSum = 0
  let peak = 0
  for (const side of [left, right])
    for (const value of side) {
      squareSum += value * value
      peak = Math.max(peak, Math.abs(value))
    }
  // Scales towards an RMS of 0.11 over both channels, unless the peak would then pass 0.85. With
  // an RMS of 0.055 and a peak of 0.5 the factors are 2 and 1.7, so 1.7 is used. One factor for
  // both sides keeps the stereo balance.
  const factor = Math.min(LOUDNESS / Math.sqrt(squareSum / (2 * left.length)), PEAK / peak)
  for (const side of [left, right]) for (let index = 0; index < side.length; index++) side[index]! *= factor
}
