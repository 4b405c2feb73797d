import { levelFromXp } from '../../accounts/career/levels'
import type { ProgressionState } from './progressionState'

/** Result of an operation: the new state and its gains, or the reason why nothing changed. */
export type ProgressionOutcome<Reason extends string, Gain extends object = object> =
  ({ readonly ok: true; readonly next: ProgressionState } & Gain) | { readonly ok: false; readonly reason: Reason }

const isPositiveAmount = (amount: number) => Number.isFinite(amount) && amount > 0

export function addVelmoraCoins(state: ProgressionState, amount: number): ProgressionState {
  return isPositiveAmount(amount) ? { ...state, velmoraCoins: state.velmoraCoins + amount } : state
}

/** Adds XP and updates the level, without granting the rewards of a new level. Only matches grant those rewards. */
export function addXp(state: ProgressionState, amount: number): ProgressionState {
  if (!isPositiveAmount(amount)) return state
  const xp = state.xp + amount
  return { ...state, xp, level: levelFromXp(xp) }
}
