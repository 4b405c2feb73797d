import { levelFromXp } from '../../accounts/career/levels'
import type { ProgressionState } from './progressionState'

/** An operation on the record: the new one and what came of it, or why nothing did. */
export type ProgressionOutcome<Reason extends string, Gain extends object = object> =
  ({ readonly ok: true; readonly next: ProgressionState } & Gain) | { readonly ok: false; readonly reason: Reason }

const isGain = (amount: number) => Number.isFinite(amount) && amount > 0

export function addVelmoraCoins(state: ProgressionState, amount: number): ProgressionState {
  return isGain(amount) ? { ...state, velmoraCoins: state.velmoraCoins + amount } : state
}

/** Raises the level with the XP; the rewards of a new level are paid by matches only. */
export function addXp(state: ProgressionState, amount: number): ProgressionState {
  if (!isGain(amount)) return state
  const xp = state.xp + amount
  return { ...state, xp, level: levelFromXp(xp) }
}
