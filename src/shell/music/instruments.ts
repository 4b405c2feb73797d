/**
 * Stereo samples of music that is repeated without a pause. The last notes continue to sound at the start, which makes
 * the transition inaudible.
 */
export type Loop = { rate: number; left: Float32Array<ArrayBuffer>; right: Float32Array<ArrayBuffer> }

type ToneOptions = { hz: number; at: number; gain: number; pan?: number }

const TAU = Math.PI * 2
const SILENT = 0.0004
const FADE_SAMPLES = 240

/** Adds a tone to the loop. The part beyond the loop's end is added at its start. */
function addTone(loop: Loop, tone: Float32Array, { at, gain, pan = 0 }: Omit<ToneOptions, 'hz'>) {
  const size = loop.left.length
  const leftGain = gain * Math.cos(((pan + 1) * Math.PI) / 4)
  const rightGain = gain * Math.sin(((pan + 1) * Math.PI) / 4)
  let position = ((Math.round(at * loop.rate) % size) + size) % size
  for (let index = 0; index < tone.length; index++) {
    loop.left[position]! += tone[index]! * leftGain
    loop.right[position]! += tone[index]! * rightGain
    if (++position === size) position = 0
  }
}

/** Caches tones, because the same notes are played many times. */
const tones = new Map<string, Float32Array>()

function toneOf(name: string, seconds: number, rate: number, fill: (tone: Float32Array) => void): Float32Array {
  let tone = tones.get(name)
  if (!tone) {
    tone = new Float32Array(Math.round(seconds * rate))
    fill(tone)
    tones.set(name, tone)
  }
  return tone
}

type StringSound = {
  /** Decay time of the lowest partial in seconds. */
  decaySeconds: number
  partials: number
  /** Amplitude of each partial relative to the previous one. */
  partialAmplitudeRatio: number
  /** Attack time of the lowest partial in seconds. The second partial takes twice as long, the third three times. */
  attackSeconds: number
}

export const HARP: StringSound = { decaySeconds: 2.6, partials: 9, partialAmplitudeRatio: 0.62, attackSeconds: 0.0012 }
export const TANPURA: StringSound = { decaySeconds: 5.5, partials: 12, partialAmplitudeRatio: 0.8, attackSeconds: 0.05 }

/** Synthesises a plucked string as a sum of partials, each a sine wave with its own attack and decay. */
function fillString(tone: Float32Array, sound: StringSound, hz: number, rate: number) {
  for (let partial = 1; partial <= sound.partials; partial++) {
    // The upper partials of a stiff string are slightly sharp.
    const frequency = hz * partial * (1 + 0.00012 * partial * partial)
    if (frequency > rate * 0.42) return
    const fade = Math.exp((-6.9 * (1 + 0.45 * (partial - 1))) / (sound.decaySeconds * rate))
    const rise = Math.exp(-1 / (sound.attackSeconds * partial * rate))
    const turn = (TAU * frequency) / rate
    const recurrenceFactor = 2 * Math.cos(turn)
    let previousSample = Math.sin(-turn)
    let sample = 0
    let level = sound.partialAmplitudeRatio ** (partial - 1) * Math.abs(Math.sin(partial * 0.23 * Math.PI))
    let attackRemainder = 1
    for (let index = 0; index < tone.length && level > SILENT; index++) {
      tone[index]! += sample * level * (1 - attackRemainder)
      const next = recurrenceFactor * sample - previousSample
      previousSample = sample
      sample = next
      level *= fade
      attackRemainder *= rise
    }
  }
  for (let index = 1; index <= FADE_SAMPLES; index++) tone[tone.length - index]! *= index / FADE_SAMPLES
}

export function addPluckedNote(loop: Loop, sound: StringSound, played: ToneOptions) {
  const name = `${sound.decaySeconds} ${played.hz}`
  addTone(
    loop,
    toneOf(name, sound.decaySeconds, loop.rate, (tone) => fillString(tone, sound, played.hz, loop.rate)),
    played,
  )
}

const smoothStep = (share: number) => (share <= 0 ? 0 : share >= 1 ? 1 : share * share * (3 - 2 * share))

/** Adds a soft sustained tone: two slightly detuned voices. */
export function addSustainedNote(loop: Loop, seconds: number, { hz, at, gain, pan = 0 }: ToneOptions) {
  const swell = 1.1
  for (const [detune, side] of [
    [0.9985, -0.5],
    [1.0015, 0.5],
  ] as const) {
    const tone = toneOf(`hold ${hz * detune} ${seconds}`, seconds + swell, loop.rate, (samples) => {
      const turn = (TAU * hz * detune) / loop.rate
      for (let index = 0; index < samples.length; index++) {
        const time = index / loop.rate
        const level = smoothStep(time / swell) * smoothStep((seconds + swell - time) / swell)
        const angle = turn * index
        samples[index] = level * (Math.sin(angle) + 0.3 * Math.sin(2 * angle) + 0.08 * Math.sin(3 * angle))
      }
    })
    addTone(loop, tone, { at, gain, pan: pan + side })
  }
}

/** Adds a bamboo flute note: nearly a sine wave, with a slide into the note and vibrato while it is held. */
export function addFluteNote(loop: Loop, seconds: number, played: ToneOptions, from = played.hz) {
  const release = 0.22
  const tone = new Float32Array(Math.round((seconds + release) * loop.rate))
  let angle = 0
  for (let index = 0; index < tone.length; index++) {
    const time = index / loop.rate
    const vibrato = 1 + 0.004 * smoothStep((time - 0.35) / 0.6) * Math.sin(TAU * 4.8 * time)
    const slidingFrequency = from + (played.hz - from) * smoothStep(time / 0.14)
    angle += (TAU * slidingFrequency * vibrato) / loop.rate
    const level = smoothStep(time / 0.13) * smoothStep((seconds + release - time) / release)
    tone[index] = level * (Math.sin(angle) + 0.22 * Math.sin(2 * angle) + 0.07 * Math.sin(3 * angle))
  }
  addTone(loop, tone, played)
}

/**
 * Adds a stroke on a hand drum: on the large side with a deep, falling tone, or on the small side with a ringing one.
 */
export function addDrumStroke(loop: Loop, deep: boolean, played: ToneOptions) {
  const tone = toneOf(`drum ${deep} ${played.hz}`, deep ? 0.5 : 0.28, loop.rate, (samples) => {
    let angle = 0
    for (let index = 0; index < samples.length; index++) {
      const time = index / loop.rate
      const bend = deep ? 1 + 0.45 * Math.exp(-time * 22) : 1
      angle += (TAU * played.hz * bend) / loop.rate
      const ring = Math.sin(angle) * Math.exp(-time * (deep ? 11 : 20))
      const edge = deep ? 0 : 0.4 * Math.sin(2.02 * angle) * Math.exp(-time * 34)
      samples[index] = smoothStep(time / 0.003) * (ring + edge)
    }
  })
  addTone(loop, tone, played)
}
