import type { Loop } from './instruments'

// Echo delays in seconds without a common divisor, so that the echoes never coincide.
const LEFT_DELAYS = [0.0297, 0.0371, 0.0411, 0.0437]
const RIGHT_DELAYS = [0.0307, 0.0361, 0.0419, 0.0449]
const FEEDBACK = 0.86
const DAMPING = 0.45

function renderEchoes(dry: Float32Array, rate: number, seconds: number[]): Float32Array {
  const wet = new Float32Array(dry.length)
  for (const delay of seconds) {
    const line = new Float32Array(Math.round(delay * rate))
    let position = 0
    let dampedEcho = 0
    // The first pass only fills the delay line, because echoes from the loop's end are still audible at its start.
    for (let turn = 0; turn < 2; turn++)
      for (let index = 0; index < dry.length; index++) {
        const echo = line[position]!
        dampedEcho = echo * (1 - DAMPING) + dampedEcho * DAMPING
        line[position] = dry[index]! + dampedEcho * FEEDBACK
        if (++position === line.length) position = 0
        if (turn === 1) wet[index]! += echo
      }
  }
  return wet
}

/** Adds the reverb of a warm room to a loop. */
export function addReverb(loop: Loop, share: number) {
  const dry = loop.left.map((value, index) => (value + loop.right[index]!) / 2)
  for (const [side, delays] of [
    [loop.left, LEFT_DELAYS],
    [loop.right, RIGHT_DELAYS],
  ] as const) {
    const wet = renderEchoes(dry, loop.rate, delays)
    for (let index = 0; index < side.length; index++) side[index]! += wet[index]! * share
  }
}
