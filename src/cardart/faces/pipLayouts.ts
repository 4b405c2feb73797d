export type PipRank = '7' | '8' | '9' | '10'

type Pip = readonly [x: number, y: number]

/**
 * Positions of the suit symbols, from -1 to 1 on both axes, in paint order. Symbols in the lower half are upside down.
 */
export const PIP_LAYOUTS: Readonly<Record<PipRank, readonly Pip[]>> = {
  '7': [
    [-1, -1],
    [1, -1],
    [0, -0.5],
    [-1, 0],
    [1, 0],
    [-1, 1],
    [1, 1],
  ],
  '8': [
    [-1, -1],
    [1, -1],
    [-1, -0.4],
    [1, -0.4],
    [-1, 0.4],
    [1, 0.4],
    [-1, 1],
    [1, 1],
  ],
  '9': [
    [-1, -1],
    [1, -1],
    [-1, -0.34],
    [1, -0.34],
    [0, 0],
    [-1, 0.34],
    [1, 0.34],
    [-1, 1],
    [1, 1],
  ],
  '10': [
    [-1, -1],
    [1, -1],
    [-1, -0.34],
    [1, -0.34],
    [0, -0.66],
    [-1, 0.34],
    [1, 0.34],
    [0, 0.66],
    [-1, 1],
    [1, 1],
  ],
}
