type PlaceOfMatch = {
  readonly phaseKey: string
  readonly round: number
  readonly place: number
  /** How many play in that round. */
  readonly pairs: number
}

/** What a match is called wherever it is spoken of. The last four pairs meet at the Final Table. */
export function roundName({ phaseKey, round, place, pairs }: PlaceOfMatch): string {
  if (phaseKey !== 'final') return pairs === 8 ? 'Quarterfinals' : `Round of ${pairs}`
  if (round === 0) return 'Semifinals'
  return place === 0 ? 'Final' : 'Match for 3rd place'
}
