/*
 * Lists the ladders and time periods on offer as fixed data, linking each ladder to the ranking
 * that supplies its rows, if it has one.
 */
import type { LadderPeriodId, LadderScopeId } from './ladderSnapshot'

export type LadderScope = Readonly<{
  /**
   * `trophies` is not a ranking scope, so pass `liveScope`, after a null check, to
   * `buildLadderSnapshot`.
   */
  id: LadderScopeId | 'trophies'
  title: string
  summary: string
  /** Id of the ranking that the ladder shows; `null` for a planned ladder. */
  liveScope: LadderScopeId | null
}>

export const LADDER_SCOPES: readonly LadderScope[] = Object.freeze([
  { id: 'global', title: 'Global', summary: 'Worldwide rank across all players.', liveScope: 'global' },
  { id: 'regional', title: 'Regional', summary: 'Same region · capped to your geography.', liveScope: 'regional' },
  { id: 'friends', title: 'Friends', summary: 'Friend ladder · added contacts only.', liveScope: 'friends' },
  { id: 'trophies', title: 'Trophies', summary: 'Season trophies + claimable rewards.', liveScope: null },
])

export type LadderPeriod = Readonly<{ id: LadderPeriodId; label: string }>

/**
 * `LadderDetail` shows its period tabs in this order.
 */
export const LADDER_PERIODS: readonly LadderPeriod[] = Object.freeze([
  { id: 'all_time', label: 'All time' },
  { id: 'season', label: 'Season' },
  { id: 'weekly', label: 'Weekly' },
  { id: 'daily', label: 'Daily' },
])
