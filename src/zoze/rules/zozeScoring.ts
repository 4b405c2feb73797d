import type { ZozeSuit } from './zozeCards'
import { nextZozeSeat, type ZozeSeat, type ZozeTeamId, zozeTeamOfSeat } from './zozeSeats'
import type { ClosedZozeTrick, ZozeDastResult, ZozeTeamCounts } from './zozeState'
import { TRICKS_FOR_DAST, tallyZozeTricks } from './zozeTrick'

export const DASTS_FOR_MATCH = 7

export function scoreZozeDast(
  dastIndex: number,
  hakemSeat: ZozeSeat,
  zozeSuit: ZozeSuit,
  tricks: readonly ClosedZozeTrick[],
): ZozeDastResult {
  const tricksWonByTeam = tallyZozeTricks(tricks)
  const { A, B } = tricksWonByTeam
  const isKot = Math.max(A, B) >= TRICKS_FOR_DAST && Math.min(A, B) === 0
  return {
    dastIndex,
    hakemSeat,
    hakemTeamId: zozeTeamOfSeat(hakemSeat),
    zozeSuit,
    tricksWonByTeam,
    winningTeamId: A > B ? 'A' : 'B',
    isKot,
    dastValue: isKot ? 2 : 1,
  }
}

export function zozeMatchWinner(points: ZozeTeamCounts): ZozeTeamId | null {
  if (points.A >= DASTS_FOR_MATCH) return 'A'
  return points.B >= DASTS_FOR_MATCH ? 'B' : null
}

/**
 * Returns the hakem of the next deal, who chooses its trump suit. The hakem stays the same if their team has won;
 * otherwise the next seat follows, which belongs to the winning team.
 */
export const nextHakemSeat = (hakemSeat: ZozeSeat, { winningTeamId }: Pick<ZozeDastResult, 'winningTeamId'>) =>
  winningTeamId === zozeTeamOfSeat(hakemSeat) ? hakemSeat : nextZozeSeat(hakemSeat)
