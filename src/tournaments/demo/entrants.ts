import type { Bracket, BracketMatch, Slot } from './bracket'

/** Final number of participants in each match, including those still to be decided: 2, 1 (a bye) or 0. */
export type EntrantsByMatch = ReadonlyMap<string, number>

/**
 * Byes in the first round leave empty slots in the losers' bracket. Which slots stay empty does not depend on the
 * results.
 */
export function entrantsOf({ matches }: Bracket): EntrantsByMatch {
  const byId = new Map(matches.map((match) => [match.id, match]))
  const entrants = new Map(matches.map((match) => [match.id, presentIn(match)]))
  const expect = (matchId?: string, slot?: Slot) => {
    const next = matchId === undefined ? undefined : byId.get(matchId)
    const isTaken = (slot === 'A' ? next?.participantA : next?.participantB) !== undefined
    if (next && !isTaken) entrants.set(next.id, (entrants.get(next.id) ?? 0) + 1)
  }
  // The list contains each match before the matches that follow it.
  for (const match of matches) {
    const count = entrants.get(match.id) ?? 0
    if (count > 0) expect(match.nextWinnerMatchId, match.nextWinnerSlot)
    if (count > 1) expect(match.nextLoserMatchId, match.nextLoserSlot)
  }
  return entrants
}

export const presentIn = ({ participantA, participantB }: BracketMatch): number =>
  Number(participantA !== undefined) + Number(participantB !== undefined)
