/** Returns numbers in [0, 1). The caller of the match provides the source, so that a seed can replay the match. */
export type RandomSource = () => number

/** Returns a shuffled copy (Fisher–Yates). */
export function shuffled<T>(items: readonly T[], random: RandomSource): T[] {
  const copy = [...items]
  for (let i = copy.length - 1; i > 0; i--) {
    const j = Math.floor(random() * (i + 1))
    const held = copy[i]
    copy[i] = copy[j]
    copy[j] = held
  }
  return copy
}

/** Returns a shuffled copy. A seed gives the same order on every device; without one the order is random. */
export function seededShuffle<T>(items: readonly T[], seed?: number): T[] {
  return shuffled(items, seed === undefined ? Math.random : seededDraws(seed))
}

/** All numbers are small integers, so every device computes the same result. */
function seededDraws(seed: number): RandomSource {
  let state = seed
  return () => {
    state = (state * 9301 + 49297) % 233280
    return state / 233280
  }
}
