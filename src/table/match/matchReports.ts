import type { MatchState } from '../../engine/match/matchState'
import { matchOutcome } from '../../engine/rules/lifelines'
import { TEAM_OF_SEAT } from '../../engine/rules/seats'
import { APP_VERSION } from '../../shell/analytics/appVersion'
import { appPlatform } from '../../shell/analytics/marketingEvents'
import { recordMatchEnd } from '../records/recordMatchEnd'

export type LocalMatchMode = 'quick' | 'practice' | 'match'

/** The names that rewards, progression, analytics and the match summary use for each match mode. */
const MODE_CODES = {
  quick: { reward: 'quickplay', progression: 'quick', analytics: 'solo_vs_bots', summary: 'match' },
  practice: { reward: 'practice', progression: 'practice', analytics: 'solo_vs_bots', summary: 'practice' },
  match: { reward: 'pro', progression: 'tournament', analytics: 'tournament', summary: 'tournament' },
} as const

/** Returns whether the match is a win, a loss or a draw for the local player, who always has seat P1. */
const outcomeOf = ({ lifelines }: Readonly<MatchState>) => matchOutcome(lifelines, TEAM_OF_SEAT.P1)

/**
 * Returns the data with which the reward of a match is claimed. `handsPlayed` leaves out the last hand, because the
 * backend calculates rewards without it.
 */
export function rewardReport(match: Readonly<MatchState>, mode: LocalMatchMode) {
  return {
    mode: MODE_CODES[mode].reward,
    outcome: outcomeOf(match),
    matchType: 'completed',
    handsPlayed: match.handNumber - 1,
  } as const
}

/** Returns the data about a match from which the progression on this device is calculated. */
export function progressionReport(match: Readonly<MatchState>, mode: LocalMatchMode, matchId: string) {
  return {
    mode: MODE_CODES[mode].progression,
    outcome: outcomeOf(match) === 'win' ? 'win' : 'loss',
    matchType: 'completed',
    matchId,
    handsPlayed: match.handNumber,
  } as const
}
export type ProgressionReport = ReturnType<typeof progressionReport>

/** Adds the match to the player's career. */
export function recordLocalMatch({ lifelines }: Readonly<MatchState>, matchId: string): void {
  recordMatchEnd('velmora304', lifelines, TEAM_OF_SEAT.P1, 'quickplay', matchId)
}

export function matchCompleteEvent(match: Readonly<MatchState>, mode: LocalMatchMode, durationMs: number) {
  const outcomes = { win: 'human_won', loss: 'human_lost', draw: 'draw' } as const
  return {
    mode: MODE_CODES[mode].analytics,
    hand_count: match.handNumber,
    duration_sec: Math.max(0, Math.round(durationMs / 1000)),
    outcome: outcomes[outcomeOf(match)],
    platform: appPlatform(),
    app_version: APP_VERSION,
  }
}

export function summaryEnvelope(match: Readonly<MatchState>, mode: LocalMatchMode, nowMs: number) {
  return {
    outcome: outcomeOf(match),
    eligibleForRewards: mode !== 'practice',
    teamAScore: match.lifelines.A,
    teamBScore: match.lifelines.B,
    matchModeKind: MODE_CODES[mode].summary,
    stagedAtMs: nowMs,
  }
}
export type LocalMatchSummary = ReturnType<typeof summaryEnvelope>
