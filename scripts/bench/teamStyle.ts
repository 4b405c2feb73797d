import type { BotLevel } from '../../src/engine/players/botActions'
import type { Team } from '../../src/engine/rules/seats'

/** Simple ways to play, none of which should beat good bots. */
export type Habit = 'always passes' | 'always bids' | 'highest card' | 'lowest card'

/** How both players of a team play: like bots of a level, except for the decisions that a habit makes. */
export interface TeamStyle {
  readonly level: BotLevel
  readonly habit?: Habit
}

export type TeamStyles = Readonly<Record<Team, TeamStyle>>

export interface MatchResult {
  readonly winner: Team
  readonly hands: number
  /** Hands in which a player has bid over the first bid. */
  readonly handsWithSecondBid: number
}
