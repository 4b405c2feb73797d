import type { Bracket, BracketMatch, Slot } from './bracket'

/**
 * Number of participants that each match will have once all earlier matches are decided: 2, 1 (a bye) or 0. The keys
 * are match ids.
 */
export type ParticipantCounts = ReadonlyMap<string, number>

/**
 * Returns how many participants each match will have. This is known before any result: byes in the first round leave
 * certain slots of the losers' bracket empty.
 */
export function countParticipants({ matches }: Bracket): ParticipantCounts {
  const byId = new Map(matches.map((match) => [match.id, match]))
  const counts = new Map(matches.map((match) => [match.id, knownParticipantCount(match)]))
  const addParticipant = (matchId?: string, slot?: Slot) => {
    const next = matchId === undefined ? undefined : byId.get(matchId)
    const isTaken = (slot === 'A' ? next?.participantA : next?.participantB) !== undefined
    if (next && !isTaken) counts.set(next.id, (counts.get(next.id) ?? 0) + 1)
  }
  // `matches` is sorted so that each match precedes the matches for which its players qualify.
  for (const match of matches) {
    const count = counts.get(match.id) ?? 0
    if (count > 0) addParticipant(match.nextWinnerMatchId, match.nextWinnerSlot)
    if (count > 1) addParticipant(match.nextLoserMatchId, match.nextLoserSlot)
  }
  return counts
}

export const knownParticipantCount = ({ participantA, participantB }: BracketMatch): number =>
  Number(participantA !== undefined) + Number(participantB !== undefined)
