import { type Bracket, type BracketSide, isDecided, sideOf } from './bracket'
import { countParticipants } from './participantCounts'

export type BracketRound = {
  readonly index: number
  readonly side: BracketSide
  readonly matchIds: readonly string[]
  readonly status: 'pending' | 'active' | 'completed'
  readonly startedAtMs?: number
  readonly deadlineMs?: number
}

export function buildRounds({ matches, roundsPerSide }: Bracket): BracketRound[] {
  const roundsOf = (side: BracketSide, count: number) =>
    Array.from({ length: count }, (_, index): BracketRound => {
      const roundMatches = matches.filter((match) => sideOf(match) === side && match.roundIndex === index)
      return { index, side, matchIds: roundMatches.map(({ id }) => id), status: 'pending' }
    })
  const { winners, losers = 0 } = roundsPerSide
  return [...roundsOf('winners', winners), ...roundsOf('losers', losers), ...roundsOf('grand_final', losers && 1)]
}

/**
 * Marks each round as completed once all its matches are decided. Matches that will never have participants are
 * ignored.
 */
export function completeRounds(rounds: readonly BracketRound[], bracket: Bracket): BracketRound[] {
  // Only a losers' bracket can contain matches without participants.
  const entrants = bracket.format === 'double_elim' ? countParticipants(bracket) : undefined
  const openMatches = new Set<string>()
  for (const match of bracket.matches) if (!isDecided(match) && entrants?.get(match.id) !== 0) openMatches.add(match.id)
  return rounds.map((round) =>
    round.matchIds.length === 0 || round.matchIds.some((id) => openMatches.has(id))
      ? round
      : { ...round, status: 'completed' },
  )
}
