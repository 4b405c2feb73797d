type MatchPosition = {
  readonly phaseKey: string
  readonly round: number
  readonly place: number
  /** Number of pairs in the round of this match. */
  readonly pairs: number
}

/**
 * Returns the name of a match's round. The phase "final" starts with four pairs, so its first round is the semifinals.
 */
export function roundName({ phaseKey, round, place, pairs }: MatchPosition): string {
  if (phaseKey !== 'final') return pairs === 8 ? 'Quarterfinals' : `Round of ${pairs}`
  if (round === 0) return 'Semifinals'
  return place === 0 ? 'Final' : 'Match for 3rd place'
}
