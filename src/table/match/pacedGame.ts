import { secondsUntil } from '../../engine/match/matchStep'
import type { LocalGame } from './localGame'

/** A game whose rules know no clock, and how long its table lets each state stand. */
export interface PacedRules<State, Move> {
  readonly begin: () => State
  /** May throw for a move against the rules. */
  readonly play: (state: State, move: Move) => State
  /** What happens unless somebody moves before: a computer player's answer, the next hand. `null`: a player is to move. */
  readonly next: (state: State) => PlannedMove<State, Move> | null
  /** The time on show, which forces nobody. It starts anew with each new `turn`. */
  readonly countdown?: (state: State) => { readonly turn: string; readonly seconds: number } | null
  /** Hears of moves that the rules refused; the state stays as it was. */
  readonly onRefusal: (error: unknown) => void
}

export interface PlannedMove<State, Move> {
  readonly afterMs: number
  /** Asked when the time has come. */
  readonly choose: (state: State) => Move
}

export interface PacedState<State> {
  readonly game: State
  readonly nextAtMs: number | null
  readonly clock: { readonly turn: string; readonly totalSec: number; readonly endsAtMs: number } | null
}

/** A move that was made, and the state that it found. */
export interface MoveMade<State, Move> {
  readonly move: Move
  readonly before: State
}

type PacedMove<Move> = { readonly kind: 'move'; readonly move: Move }

/** Gives a game without a clock the pace of its table, so that the local driver can run it. */
export function pacedGame<State, Move>(
  rules: PacedRules<State, Move>,
): LocalGame<PacedState<State>, PacedMove<Move>, MoveMade<State, Move>> {
  function paced(game: State, now: number, before: PacedState<State> | null): PacedState<State> {
    const next = rules.next(game)
    const countdown = rules.countdown?.(game)
    const clock = countdown && {
      turn: countdown.turn,
      totalSec: countdown.seconds,
      endsAtMs: now + countdown.seconds * 1000,
    }
    const runsOn = clock && before?.clock?.turn === clock.turn
    return { game, nextAtMs: next && now + next.afterMs, clock: runsOn ? before.clock : (clock ?? null) }
  }

  return {
    begin: ({ now }) => paced(rules.begin(), now, null),
    update(state, event, { now }) {
      const isDue = state.nextAtMs !== null && state.nextAtMs <= now
      if (event.kind === 'tick' && !isDue) return { state, effects: [] }
      try {
        const move = event.kind === 'move' ? event.move : rules.next(state.game)?.choose(state.game)
        if (move === undefined) return null
        const game = rules.play(state.game, move)
        return game === state.game
          ? { state, effects: [] }
          : { state: paced(game, now, state), effects: [{ move, before: state.game }] }
      } catch (error) {
        rules.onRefusal(error)
        // A computer player that failed would fail again.
        return event.kind === 'tick' ? { state: { ...state, nextAtMs: null }, effects: [] } : null
      }
    },
    nextDeadline: (state) => state.nextAtMs,
    shownDeadline: (state) => state.clock?.endsAtMs ?? null,
    postpone: (state, ms) => ({
      ...state,
      nextAtMs: state.nextAtMs && state.nextAtMs + ms,
      clock: state.clock && { ...state.clock, endsAtMs: state.clock.endsAtMs + ms },
    }),
    withClockStopped: (state) => state,
  }
}

/** What the countdown on show says. */
export function pacedSeconds({ clock }: PacedState<unknown>, nowMs: number): number | null {
  return clock && Math.min(clock.totalSec, secondsUntil(clock.endsAtMs, nowMs))
}
