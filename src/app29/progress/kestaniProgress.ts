import type { CareerStats } from '../../accounts/career/careerStats'

/**
 * Returns the player's experience points. They determine both the level and the season progress. All counters used here
 * are stored with the account, so that the level is the same on every device.
 */
export const kestaniXp = ({ matchesPlayed, matchesWon, handsPlayed }: CareerStats): number =>
  50 * matchesPlayed + 100 * matchesWon + 7 * handsPlayed

/** Progress on a scale of levels or tiers. Each step costs 15 % more points than the previous one. */
export type KestaniStepProgress = {
  readonly steps: number
  /** Points that the player already has towards the next step. */
  readonly gainedXp: number
  readonly nextCost: number
  readonly percent: number
}

const stepCost = (step: number) => Math.round(100 * 1.15 ** (step - 1))

export function stepProgressOf(xp: number, stepCount: number): KestaniStepProgress {
  let steps = 0
  let xpOfPassedLevels = 0
  while (steps < stepCount && xp >= xpOfPassedLevels + stepCost(steps + 1)) {
    steps += 1
    xpOfPassedLevels += stepCost(steps)
  }
  const gainedXp = Math.max(0, xp - xpOfPassedLevels)
  const nextCost = stepCost(steps + 1)
  return { steps, gainedXp, nextCost, percent: Math.min(100, Math.round((gainedXp / nextCost) * 100)) }
}

const TOP_LEVEL = 100

/** Returns the player's level, from 1 to 100, and the progress to the next one. */
export function kestaniProfileLevel(stats: CareerStats) {
  const { steps, ...rest } = stepProgressOf(kestaniXp(stats), TOP_LEVEL - 1)
  return { ...rest, level: steps + 1 }
}
