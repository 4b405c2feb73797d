import type { CareerStats } from '../../accounts/career/careerStats'

/**
 * Returns the player's experience points from all matches on this device. They determine both the level and the season
 * progress.
 */
export const kestaniXp = ({ matchesPlayed, matchesWon, handsPlayed, perfectBids }: CareerStats): number =>
  50 * matchesPlayed + 100 * matchesWon + 5 * handsPlayed + 20 * perfectBids

/** Progress on a scale of levels or tiers. Each step costs 15 % more points than the previous one. */
export type KestaniClimb = {
  readonly steps: number
  /** Points that the player already has towards the next step. */
  readonly gained: number
  readonly nextCost: number
  readonly percent: number
}

const costOf = (step: number) => Math.round(100 * 1.15 ** (step - 1))

export function climb(xp: number, stepCount: number): KestaniClimb {
  let steps = 0
  let spent = 0
  while (steps < stepCount && xp >= spent + costOf(steps + 1)) {
    steps += 1
    spent += costOf(steps)
  }
  const gained = Math.max(0, xp - spent)
  const nextCost = costOf(steps + 1)
  return { steps, gained, nextCost, percent: Math.min(100, Math.round((gained / nextCost) * 100)) }
}

const TOP_LEVEL = 100

/** Returns the player's level, from 1 to 100, and the progress to the next one. */
export function kestaniProfileLevel(stats: CareerStats) {
  const { steps, ...rest } = climb(kestaniXp(stats), TOP_LEVEL - 1)
  return { ...rest, level: steps + 1 }
}
