type PlaceOfMatch = {
  readonly phaseKey: string
  readonly round: number
  readonly place: number
  /** Number of pairs in that round. */
  readonly pairs: number
}

/** Returns the name of a match's round. The last four pairs play the final phase. */
export function roundName({ phaseKey, round, place, pairs }: PlaceOfMatch): string {
  if (phaseKey !== 'final') return pairs === 8 ? 'Quarterfinals' : `Round of ${pairs}`
  if (round === 0) return 'Semifinals'
  return place === 0 ? 'Final' : 'Match for 3rd place'
}
