import { otherTeam, type Team } from '../../engine/rules/seats'

export { isMatchOver as isKestaniMatchOver } from '../../engine/rules/lifelines'

/** A team at 0 has lost the match. */
export type KestaniLifePoints = Readonly<Record<Team, number>>

export const STARTING_LIFE_POINTS: KestaniLifePoints = { A: 10, B: 10 }

/** What a failed bid costs the bidding team. */
export function kestaniBidderLifeLoss(bid: number): number {
  if (bid >= 21) return 4
  return bid === 19 ? 3 : 2
}

/** What a made bid costs the other team. */
export const kestaniOpponentLifeLoss = (bid: number): number => kestaniBidderLifeLoss(bid) - 1

export function applyKestaniLifeLoss(
  lifePoints: KestaniLifePoints,
  biddingTeam: Team,
  bid: number,
  made: boolean,
): KestaniLifePoints {
  const loser = made ? otherTeam(biddingTeam) : biddingTeam
  const loss = made ? kestaniOpponentLifeLoss(bid) : kestaniBidderLifeLoss(bid)
  return { ...lifePoints, [loser]: Math.max(0, lifePoints[loser] - loss) }
}
