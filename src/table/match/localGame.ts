import type { RandomSource } from '../../engine/rules/random'

/** What the device gives to an update. */
export interface GameMoment {
  /** Epoch ms. */
  readonly now: number
  readonly random: RandomSource
}

export interface GameUpdate<State, Effect> {
  readonly state: State
  /** What just happened, for sounds and for reports. */
  readonly effects: readonly Effect[]
}

/** Time has passed: do what is due. */
export type Tick = { readonly kind: 'tick' }

/**
 * A game that the local driver can run. Its state is never changed in place and holds each of its deadlines in epoch ms.
 * For rules that know no clock, `pacedGame` makes one.
 */
export interface LocalGame<State, Event, Effect> {
  readonly begin: (moment: GameMoment) => State
  /** `null` when the game does not grant the event. */
  readonly update: (state: State, event: Event | Tick, moment: GameMoment) => GameUpdate<State, Effect> | null
  /** When the game next wants a tick; `null` when it waits for a player alone. */
  readonly nextDeadline: (state: State) => number | null
  /** The end of the countdown on show, if any: it wants to be drawn at every whole second. */
  readonly shownDeadline: (state: State) => number | null
  /** The same state, `ms` later: whoever had four seconds left still has them. */
  readonly postpone: (state: State, ms: number) => State
  /** The state as the table shows it while time stands still. */
  readonly withClockStopped: (state: State, nowMs: number) => State
}
