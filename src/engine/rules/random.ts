/** A uniform source in [0, 1). Whoever drives a match passes one in, so that a seed replays the whole evening. */
export type RandomSource = () => number

/** A shuffled copy (Fisher–Yates). */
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

/** A copy in the order that a seed stands for, the same on every device; without one in any order. */
export function seededShuffle<T>(items: readonly T[], seed?: number): T[] {
  return shuffled(items, seed === undefined ? Math.random : seededDraws(seed))
}

/** Small whole numbers throughout, so that no device rounds them differently. */
function seededDraws(seed: number): RandomSource {
  let state = seed
  return () => {
    state = (state * 9301 + 49297) % 233280
    return state / 233280
  }
}
