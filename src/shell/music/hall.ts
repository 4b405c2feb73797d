import type { Loop } from './instruments'

// Lengths without a common measure, in seconds: echoes that never fall together.
const LEFT = [0.0297, 0.0371, 0.0411, 0.0437]
const RIGHT = [0.0307, 0.0361, 0.0419, 0.0449]
const FEEDBACK = 0.86
const DAMPING = 0.45

function echoes(dry: Float32Array, rate: number, seconds: number[]): Float32Array {
  const wet = new Float32Array(dry.length)
  for (const delay of seconds) {
    const line = new Float32Array(Math.round(delay * rate))
    let position = 0
    let dull = 0
    // The first turn fills the hall with what still rings when the loop starts over.
    for (let turn = 0; turn < 2; turn++)
      for (let index = 0; index < dry.length; index++) {
        const echo = line[position]!
        dull = echo * (1 - DAMPING) + dull * DAMPING
        line[position] = dry[index]! + dull * FEEDBACK
        if (++position === line.length) position = 0
        if (turn === 1) wet[index]! += echo
      }
  }
  return wet
}

/** Puts the players into a warm room. */
export function addHall(loop: Loop, share: number) {
  const dry = loop.left.map((value, index) => (value + loop.right[index]!) / 2)
  for (const [side, delays] of [
    [loop.left, LEFT],
    [loop.right, RIGHT],
  ] as const) {
    const wet = echoes(dry, loop.rate, delays)
    for (let index = 0; index < side.length; index++) side[index]! += wet[index]! * share
  }
}
