export type MusicTrack = 'main_theme_loop' | 'tournament_theme_loop' | 'match_result_theme'

/**
 * A piece of music with eight steps and one chord per bar. `harp` and `flute` are melodies; in `drum`, D is a deep
 * stroke and t is a tap.
 */
export type Score = {
  /** Frequency of the scale's base note (Sa) below the melody, in Hz. */
  sa: number
  beatsPerMinute: number
  chords: string
  drone: string
  harp: string
  flute?: string
  drum?: string
}

export const CHORDS: Record<string, string> = {
  I: 'S G P',
  iii: 'G P N',
  IV: 'm, D, S',
  V: 'P, R P',
  vi: 'D, S G',
}

export const SCORES: Record<MusicTrack, Score> = {
  // Calm evening music: five notes, long pauses, a flute that answers the strings.
  main_theme_loop: {
    sa: 146.83,
    beatsPerMinute: 74,
    chords: 'I vi IV V  I vi IV I  vi IV I V  vi IV V I',
    drone: 'P, - S - S - S, -',
    harp: `
      G - P - S' - D P | D - - - . . P D | S' - D - P - G - | G/R - - - . . . .
      G - P - S' - R' S' | D - - S' - - P - | P - D - P G R - | R/S - - - . . . .
      . . . . . . D P | . . . . P - D - | . . . . . . G P | . . . . . . R G
      . . . . . . D P | D - S' - P - D - | P - - G R - G - | R/S - - - . . . .`,
    flute: `
      . . . . . . . . | . . . . . . . . | . . . . . . . . | . . . . . . . .
      . . . . . . . . | . . . . . . . . | . . . . . . . . | . . . . . . . .
      R'/G' - - R' S' - - - | D/S' - - - - - . . | P - - D S' - - - | S'/R' - - - - - . .
      R'/G' - - R' S' - - - | D - - - - - . . | P - - - R - - - | S - - - - - . .`,
  },
  // Festive music: a brighter scale over a soft hand drum.
  tournament_theme_loop: {
    sa: 164.81,
    beatsPerMinute: 94,
    chords: 'I I iii V  I iii V I  I iii V I  I iii V I',
    drone: 'P, - S - S - S, -',
    harp: `
      S R G P - N S' - | S' - N P G - - - | G P N S' - R' N - | N/P - - - . . . .
      S R G P - N S' - | R' S' N P - G P - | R G P G R - N, - | R/S - - - . . . .
      G' - R' S' N - S' - | N - P G - - . . | R' - S' N P - N - | N/S' - - - . . P N
      S' - N P G - P - | N - P G R - G - | P - G R N, - R - | R/S - - - . . . .`,
    drum: 'D . t t . t D t',
  },
  // Slow, peaceful music for the end of a match, whoever has won.
  match_result_theme: {
    sa: 130.81,
    beatsPerMinute: 66,
    chords: 'IV V vi I  IV V IV I',
    drone: 'P, - S - S - S, -',
    harp: `
      D - S' - R' - S' - | S'/R' - - - - - P - | S' - D - P - D - | P/G - - - - - . .
      D - S' - G' - R' - | R' - - S' D - - - | S' - D - P - G R | R/S - - - - - . .`,
    flute: `
      . . . . . . . . | . . . . . . . . | . . . . . . . . | P - - - D - - -
      S' - - - - - - - | R' - - - - - - - | S' - - - D - - - | G/P - - - - - . .`,
  },
}
