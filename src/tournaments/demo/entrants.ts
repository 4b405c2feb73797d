import type { Bracket, BracketMatch, Slot } from './bracket'

/** How many participants a match has in the end, now and still to come: two, one who moves on alone, or nobody. */
export type EntrantsByMatch = ReadonlyMap<string, number>

/** Byes leave holes on the losers' side. Where they lie is settled by the bracket's shape, whoever wins. */
export function entrantsOf({ matches }: Bracket): EntrantsByMatch {
  const byId = new Map(matches.map((match) => [match.id, match]))
  const entrants = new Map(matches.map((match) => [match.id, presentIn(match)]))
  const expect = (matchId?: string, slot?: Slot) => {
    const next = matchId === undefined ? undefined : byId.get(matchId)
    const isTaken = (slot === 'A' ? next?.participantA : next?.participantB) !== undefined
    if (next && !isTaken) entrants.set(next.id, (entrants.get(next.id) ?? 0) + 1)
  }
  // Matches stand in the list before those that they lead to.
  for (const match of matches) {
    const count = entrants.get(match.id) ?? 0
    if (count > 0) expect(match.nextWinnerMatchId, match.nextWinnerSlot)
    if (count > 1) expect(match.nextLoserMatchId, match.nextLoserSlot)
  }
  return entrants
}

export const presentIn = ({ participantA, participantB }: BracketMatch): number =>
  Number(participantA !== undefined) + Number(participantB !== undefined)
