import { type Bracket, isDecided, isPlayed, sideOf } from './bracket'
import { countParticipants } from './participantCounts'
import { compareIds } from './seeding'

/** Final ranks by participant id; 1 is the best. Participants who are still playing have none. */
export type Placements = Readonly<Record<string, number>>

export function computePlacements(bracket: Bracket): Placements {
  if (bracket.format === 'round_robin') return roundRobinPlacements(bracket)
  const placeOfLoser = bracket.format === 'single_elim' ? singleElimRanks(bracket) : doubleElimRanks(bracket)
  const placements: Record<string, number> = {}
  for (const match of bracket.matches.filter(isPlayed)) {
    const place = placeOfLoser(sideOf(match), match.roundIndex)
    if (match.loserId !== undefined && place !== undefined) placements[match.loserId] = place
    if (match.winnerId !== undefined && match.nextWinnerMatchId === undefined) placements[match.winnerId] = 1
  }
  return placements
}

type RankOfLoser = (side: ReturnType<typeof sideOf>, round: number) => number | undefined

const singleElimRanks =
  ({ roundsPerSide }: Bracket): RankOfLoser =>
  (_side, round) =>
    2 ** (roundsPerSide.winners - round - 1) + 1

/** Ranks for a double-elimination bracket. Players who lose in the same round of the losers' bracket share a rank. */
function doubleElimRanks(bracket: Bracket): RankOfLoser {
  const entrants = countParticipants(bracket)
  const placements: number[] = []
  let remainingCount = bracket.participantCount
  for (let round = 0; round < (bracket.roundsPerSide.losers ?? 0); round++) {
    remainingCount -= bracket.matches.filter(
      (match) => sideOf(match) === 'losers' && match.roundIndex === round && entrants.get(match.id) === 2,
    ).length
    placements.push(remainingCount + 1)
  }
  return (side, round) => (side === 'grand_final' ? 2 : side === 'losers' ? placements[round] : undefined)
}

/** Ranks participants by number of wins; a bye counts as a win. */
function roundRobinPlacements({ matches }: Bracket): Placements {
  const wins = new Map<string, number>()
  for (const match of matches) {
    for (const id of [match.participantA, match.participantB]) {
      if (id !== undefined) wins.set(id, (wins.get(id) ?? 0) + Number(isDecided(match) && match.winnerId === id))
    }
  }
  const ranked = [...wins].sort(([idA, a], [idB, b]) => b - a || compareIds(idA, idB))
  return Object.fromEntries(ranked.map(([id], index) => [id, index + 1]))
}
