/**
 * A source of random numbers in [0, 1). Each match gets its source from the caller, so that a match can be repeated
 * with the same seed.
 */
export type RandomSource = () => number

/** Returns a shuffled copy (Fisher–Yates). */
export function shuffled<T>(items: readonly T[], random: RandomSource): T[] {
  const copy = [...items]
  for (let i = copy.length - 1; i > 0; i--) {
    const j = Math.floor(random() * (i + 1))
    const swapped = copy[i]
    copy[i] = copy[j]
    copy[j] = swapped
  }
  return copy
}

/** Returns a shuffled copy. A seed gives the same order on every device; without one the order is random. */
export function seededShuffle<T>(items: readonly T[], seed?: number): T[] {
  return shuffled(items, seed === undefined ? Math.random : seededSource(seed))
}

/**
 * Returns a random source that gives the same numbers on every device, because it calculates only with small integers.
 */
function seededSource(seed: number): RandomSource {
  let state = seed
  return () => {
    state = (state * 9301 + 49297) % 233280
    return state / 233280
  }
}
