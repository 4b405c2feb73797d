/**
 * Frequency of each note relative to the scale's base note (Sa), by the first letter of its Indian name. Of two notes
 * with the same letter, the capital is the higher one.
 */
const RATIOS: Record<string, number> = {
  S: 1,
  r: 16 / 15,
  R: 9 / 8,
  g: 6 / 5,
  G: 5 / 4,
  m: 4 / 3,
  M: 45 / 32,
  P: 3 / 2,
  d: 8 / 5,
  D: 5 / 3,
  n: 9 / 5,
  N: 15 / 8,
}

/** A note of a melody: its frequency relative to the scale's base note (Sa), and its start and length in steps. */
export type Note = { ratio: number; at: number; steps: number; slideFromRatio?: number }

const pitch = (name: string) => RATIOS[name[0]!]! * (name.endsWith("'") ? 2 : name.endsWith(',') ? 0.5 : 1)

/**
 * Parses a melody such as `G - P - D/S' - . .`: one note per step, `-` holds the note, `.` is silence, `'` and `,`
 * raise and lower the note by an octave, `D/S'` slides from D to S'. Bar lines are ignored.
 */
export function parseMelody(line: string): Note[] {
  const notes: Note[] = []
  const steps = line.split(/[\s|]+/).filter(Boolean)
  for (const [at, step] of steps.entries()) {
    if (step === '.') continue
    if (step === '-') {
      const heldNote = notes.at(-1)
      if (heldNote) heldNote.steps = at + 1 - heldNote.at
      continue
    }
    const [graceNote, name] = step.includes('/') ? step.split('/') : [undefined, step]
    notes.push({ ratio: pitch(name!), at, steps: 1, ...(graceNote ? { slideFromRatio: pitch(graceNote) } : {}) })
  }
  return notes
}
