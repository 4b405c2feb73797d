/*
 * Keeps the mission counters of one date and pays a mission once its counter has reached the
 * target. Recording goes through one helper that first drops counters and claims of another date,
 * so callers need not check the day. Claiming does not roll the day but compares the stored date.
 * Nothing is saved here: the caller stores the returned record.
 */
import { type DailyMission, findDailyMission } from '../catalogues/dailyMissions'
import { addVelmoraCoins, addXp, type ProgressionOutcome } from './coinsAndXp'
import { emptyMissionProgress, type ProgressionState } from './progressionState'

/** Resets the mission counters if the date has changed. */
export function rollMissionDay(state: ProgressionState, dateIso: string): ProgressionState {
  if (state.dailyMissionProgress.dateIso === dateIso) return state
  return { ...state, dailyMissionProgress: emptyMissionProgress(dateIso), claimedDailyMissions: [] }
}

function count(
  state: ProgressionState,
  dateIso: string,
  counter: DailyMission['counter'],
  amount = 1,
): ProgressionState {
  const today = rollMissionDay(state, dateIso)
  const progress = today.dailyMissionProgress
  return { ...today, dailyMissionProgress: { ...progress, [counter]: progress[counter] + amount } }
}

export const recordMissionMatchCompleted = (state: ProgressionState, dateIso: string) =>
  count(state, dateIso, 'completedMatches')

export const recordMissionMatchWon = (state: ProgressionState, dateIso: string) => count(state, dateIso, 'wonMatches')

/** Counts hands for the missions and for the total. */
export const recordHands = (state: ProgressionState, dateIso: string, hands: number): ProgressionState => ({
  ...count(state, dateIso, 'playedHands', hands),
  completedHands: state.completedHands + hands,
})

export function isDailyMissionComplete(state: ProgressionState, missionId: string, dateIso: string): boolean {
  const { counter, target } = findDailyMission(missionId)
  const progress = state.dailyMissionProgress
  return progress.dateIso === dateIso && progress[counter] >= target
}

export function claimDailyMission(
  state: ProgressionState,
  missionId: string,
  dateIso: string,
): ProgressionOutcome<
  'not_complete' | 'already_claimed',
  { readonly coinsAwarded: number; readonly xpAwarded: number }
> {
  const { reward } = findDailyMission(missionId)
  const isToday = state.dailyMissionProgress.dateIso === dateIso
  // After midnight the old claims stay in the record until something is counted, so they only
  // block a claim while the counters belong to the given date.
  if (isToday && state.claimedDailyMissions.includes(missionId)) return { ok: false, reason: 'already_claimed' }
  if (!isDailyMissionComplete(state, missionId, dateIso)) return { ok: false, reason: 'not_complete' }
  const rewarded = addXp(addVelmoraCoins(state, reward.coins), reward.xp)
  // The completion check has proved that the counters are of this date, so the claim list is too
  // and can be extended without rolling the day.
  const next = { ...rewarded, claimedDailyMissions: [...state.claimedDailyMissions, missionId] }
  return { ok: true, next, coinsAwarded: reward.coins, xpAwarded: reward.xp }
}
