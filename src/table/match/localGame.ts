import type { RandomSource } from '../../engine/rules/random'

/** The current time and the source of random numbers, passed to each update. */
export interface TickContext {
  /** The current time, in epoch ms. */
  readonly now: number
  readonly random: RandomSource
}

export interface GameUpdate<State, Effect> {
  readonly state: State
  /** What happened in this update, for sounds and statistics. */
  readonly effects: readonly Effect[]
}

/** Tells the game that time has passed. The game then carries out everything that is due. */
export type Tick = { readonly kind: 'tick' }

/**
 * A game that the local driver can run. Its state is immutable and contains all deadlines in epoch ms. Use `pacedGame`
 * for rules without deadlines.
 */
export interface LocalGame<State, Event, Effect> {
  readonly begin: (tickContext: TickContext) => State
  /** Returns `null` if the event is not allowed. */
  readonly update: (state: State, event: Event | Tick, tickContext: TickContext) => GameUpdate<State, Effect> | null
  /** Returns the time of the next tick, or `null` if the game is waiting for a player. */
  readonly nextDeadline: (state: State) => number | null
  /**
   * Returns the end of the visible countdown; `null` if there is none. During a countdown the table is rendered every
   * second.
   */
  readonly visibleDeadline: (state: State) => number | null
  /** Returns the state with all deadlines moved by `ms`, after a pause. */
  readonly postpone: (state: State, ms: number) => State
  /** Returns the state to render while the game is paused. */
  readonly withClockStopped: (state: State, nowMs: number) => State
}
