import { otherTeam, type Team } from './seats'

/** The lifelines of both teams; a team with 0 has lost the match. */
export type MatchLifelines = Readonly<Record<Team, number>>

export const STARTING_LIFELINES: MatchLifelines = { A: 10, B: 10 }

/** Returns how many lifelines the bidding team loses with a failed bid. */
export function bidderLifelineLoss(bid: number): number {
  if (bid >= 120) return 4
  return bid === 100 ? 3 : 2
}

/** Returns how many lifelines the other team loses when the bidding team fulfils its bid. */
export function defenderLifelineLoss(bid: number): number {
  if (bid >= 120) return 3
  return bid === 100 ? 2 : 1
}

export function applyLifelineLoss(
  lifelines: MatchLifelines,
  biddingTeam: Team,
  bid: number,
  isMade: boolean,
): MatchLifelines {
  const loser = isMade ? otherTeam(biddingTeam) : biddingTeam
  const loss = isMade ? defenderLifelineLoss(bid) : bidderLifelineLoss(bid)
  return { ...lifelines, [loser]: Math.max(0, lifelines[loser] - loss) }
}

export function isMatchOver(lifelines: MatchLifelines): boolean {
  return lifelines.A <= 0 || lifelines.B <= 0
}

/** Returns the only team with lifelines left; null if the match was not played to its end. */
export function matchWinner({ A, B }: MatchLifelines): Team | null {
  if (A > 0 === B > 0) return null
  return A > 0 ? 'A' : 'B'
}

export type MatchOutcome = 'win' | 'loss' | 'draw'

export function matchOutcome(lifelines: MatchLifelines, team: Team): MatchOutcome {
  const winner = matchWinner(lifelines)
  if (!winner) return 'draw'
  return winner === team ? 'win' : 'loss'
}
