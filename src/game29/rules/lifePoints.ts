import { otherTeam, type Team } from '../../engine/rules/seats'

export { isMatchOver as isKestaniMatchOver } from '../../engine/rules/lifelines'

/** Life points by team. A team with 0 has lost the match. */
export type KestaniLifePoints = Readonly<Record<Team, number>>

export const STARTING_LIFE_POINTS: KestaniLifePoints = { A: 10, B: 10 }

/** Returns how many life points the bidding team loses with a failed bid. */
export function kestaniBidderLifeLoss(bid: number): number {
  if (bid >= 21) return 4
  return bid === 19 ? 3 : 2
}

/** Returns how many life points the other team loses when the bidding team fulfils its bid. */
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
