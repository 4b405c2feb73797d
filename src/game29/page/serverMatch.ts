import * as v from 'valibot'
import { callProcedure } from '../../shell/backend/procedure'
import type { KestaniMatchState } from '../match/matchState'

const matchId = v.pipe(v.string(), v.nonEmpty())

/** The id of a new record of the match on the server; null when there is no having one. */
export async function openServerMatch(matchSeed: number): Promise<string | null> {
  const args = { p_mode: 'quick_match', p_seed: matchSeed, p_client_version: null, p_client_build: null }
  const answer = await callProcedure('kestani29_open_match_v1', args, matchId, { answer: 'whole' })
  return answer.ok ? answer.value : null
}

/** Nobody waits for it: the reward does not depend on it. */
export function closeServerMatch(id: string, { matchWinnerTeam, matchPoints }: KestaniMatchState, hands: number): void {
  const args = {
    p_match_id: id,
    p_winner_team: matchWinnerTeam ?? 'A',
    p_hands_played: hands,
    p_match_points_a: matchPoints.A,
    p_match_points_b: matchPoints.B,
  }
  void callProcedure('kestani29_close_match_v1', args, v.unknown(), { answer: 'whole' })
}
