import type { BracketParticipant } from './bracket'

/** Returns the seeds in the order of the first round's slots. Seeds 1 and 2 can meet only in the final. */
export function standardSeedOrder(k: number): number[] {
  if (!Number.isInteger(k) || k < 0) throw new Error(`Invalid bracket exponent: ${k}`)
  let order = [1]
  for (let size = 2; size <= 2 ** k; size *= 2) order = order.flatMap((seed) => [seed, size + 1 - seed])
  return order
}

/** Returns the smallest k for which 2^k slots are enough for n participants. */
export function bracketExponent(n: number): number {
  if (!Number.isInteger(n) || n < 1) throw new Error(`Invalid n: ${n}`)
  let k = 0
  while (2 ** k < n) k++
  return k
}

export const sortBySeed = (participants: readonly BracketParticipant[]): BracketParticipant[] =>
  [...participants].sort((a, b) => a.seed - b.seed)

let collator: Intl.Collator | undefined

/** Sorts ids in the same order on every device; "bot-10" comes before "bot-2". */
export function compareIds(a: string, b: string): number {
  collator ??= new Intl.Collator('en')
  return collator.compare(a, b)
}
