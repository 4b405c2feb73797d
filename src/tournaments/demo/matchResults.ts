/*
 * Applies byes and results to a bracket by following the links between its matches. Both exported
 * functions copy the matches into a map by id, replace entries there and return a new bracket, so
 * the one passed in stays unchanged. Replacing an entry keeps its position in the map, which
 * preserves the order that `countParticipants` needs.
 */
import {
  type Bracket,
  type BracketErrorCode,
  type BracketMatch,
  isDecided,
  type Slot,
  withParticipant,
} from './bracket'
import { countParticipants, knownParticipantCount } from './participantCounts'

export type MatchResult =
  | { readonly ok: true; readonly bracket: Bracket; readonly champion?: string }
  | { readonly ok: false; readonly reason: BracketErrorCode }

/** Moves participants with a bye to their next match. */
export function advanceByes(bracket: Bracket): Bracket {
  const matches = new Map(bracket.matches.map((match) => [match.id, match]))
  // One pass is enough, because filling a slot never turns the next match into a bye.
  for (const match of bracket.matches) {
    if (match.status === 'bye')
      advanceParticipant(matches, match.winnerId, match.nextWinnerMatchId, match.nextWinnerSlot)
  }
  return { ...bracket, matches: [...matches.values()] }
}

export function recordMatchResult(
  bracket: Bracket,
  matchId: string,
  winnerId: string,
  scoreA?: number,
  scoreB?: number,
  isForfeit = false,
): MatchResult {
  const errorResult = (reason: BracketErrorCode): MatchResult => ({ ok: false, reason })
  const match = bracket.matches.find(({ id }) => id === matchId)
  if (!match) return errorResult('match_not_found')
  // A recorded result cannot be changed, because the winner may already have played the next match.
  if (isDecided(match)) return errorResult('match_already_decided')
  const participantCount = knownParticipantCount(match)
  // A match with one known participant can be decided only if no opponent can qualify for the match any more.
  if (participantCount === 0 || (participantCount === 1 && countParticipants(bracket).get(matchId) !== 1))
    return errorResult('missing_participants')
  const { participantA, participantB } = match
  if (winnerId !== participantA && winnerId !== participantB) return errorResult('winner_not_in_match')

  // Undefined if the match has a single participant. Then no loser is stored or moved.
  const loserId = winnerId === participantA ? participantB : participantA
  const matches = new Map(bracket.matches.map((match) => [match.id, match]))
  matches.set(matchId, {
    ...match,
    status: isForfeit ? 'forfeit' : 'completed',
    winnerId,
    ...(loserId !== undefined && { loserId }),
    ...(scoreA !== undefined && { scoreA }),
    ...(scoreB !== undefined && { scoreB }),
  })
  advanceParticipant(matches, winnerId, match.nextWinnerMatchId, match.nextWinnerSlot)
  advanceParticipant(matches, loserId, match.nextLoserMatchId, match.nextLoserSlot)
  // Without a next match, the winner has won the tournament. Round robin matches have no links at
  // all, so each of them would otherwise name a champion.
  const isLast = bracket.format !== 'round_robin' && match.nextWinnerMatchId === undefined
  return {
    ok: true,
    bracket: { ...bracket, matches: [...matches.values()] },
    ...(isLast && { champion: winnerId }),
  }
}

function advanceParticipant(matches: Map<string, BracketMatch>, participantId?: string, matchId?: string, slot?: Slot) {
  // Does nothing without a next match or a participant, as for losers in single elimination.
  // Reading from the map, not the old bracket, keeps a slot that was filled just before.
  const next = matchId === undefined ? undefined : matches.get(matchId)
  if (next && slot && participantId !== undefined) matches.set(next.id, withParticipant(next, slot, participantId))
}
