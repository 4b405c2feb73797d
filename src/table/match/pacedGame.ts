import { secondsUntil } from '../../engine/match/matchDraft'
import type { LocalGame } from './localGame'

/** The rules of a game without deadlines, and the delays between its moves. */
export interface PacedRules<State, Move> {
  readonly begin: () => State
  /** Returns the next state. May throw if the move is illegal. */
  readonly play: (state: State, move: Move) => State
  /**
   * Returns the move that follows automatically, such as a bot's move or the next hand; `null` if a player has to move.
   */
  readonly next: (state: State) => PlannedMove<State, Move> | null
  /** Returns the countdown to display. It has no effect on the game and restarts whenever `turn` changes. */
  readonly countdown?: (state: State) => { readonly turn: string; readonly seconds: number } | null
  /** Called when the rules have rejected a move. The state is unchanged. */
  readonly onMoveError: (error: unknown) => void
}

export interface PlannedMove<State, Move> {
  readonly afterMs: number
  /** Returns the move. Called when the delay is over. */
  readonly choose: (state: State) => Move
}

export interface PacedState<State> {
  readonly game: State
  readonly nextAtMs: number | null
  readonly clock: { readonly turn: string; readonly totalSec: number; readonly endsAtMs: number } | null
}

/** A move and the state before it. */
export interface AppliedMove<State, Move> {
  readonly move: Move
  readonly before: State
}

type PacedMove<Move> = { readonly kind: 'move'; readonly move: Move }

/** Adds deadlines to a game without them, so that the local driver can run it. */
export function pacedGame<State, Move>(
  rules: PacedRules<State, Move>,
): LocalGame<PacedState<State>, PacedMove<Move>, AppliedMove<State, Move>> {
  function withDeadlines(game: State, now: number, before: PacedState<State> | null): PacedState<State> {
    const next = rules.next(game)
    const countdown = rules.countdown?.(game)
    const clock = countdown && {
      turn: countdown.turn,
      totalSec: countdown.seconds,
      endsAtMs: now + countdown.seconds * 1000,
    }
    const isSameCountdown = clock && before?.clock?.turn === clock.turn
    return { game, nextAtMs: next && now + next.afterMs, clock: isSameCountdown ? before.clock : (clock ?? null) }
  }

  return {
    begin: ({ now }) => withDeadlines(rules.begin(), now, null),
    update(state, event, { now }) {
      const isDue = state.nextAtMs !== null && state.nextAtMs <= now
      if (event.kind === 'tick' && !isDue) return { state, effects: [] }
      try {
        const move = event.kind === 'move' ? event.move : rules.next(state.game)?.choose(state.game)
        if (move === undefined) return null
        const game = rules.play(state.game, move)
        return game === state.game
          ? { state, effects: [] }
          : { state: withDeadlines(game, now, state), effects: [{ move, before: state.game }] }
      } catch (error) {
        rules.onMoveError(error)
        // A rejected automatic move is not repeated, because it would be rejected again.
        return event.kind === 'tick' ? { state: { ...state, nextAtMs: null }, effects: [] } : null
      }
    },
    nextDeadline: (state) => state.nextAtMs,
    visibleDeadline: (state) => state.clock?.endsAtMs ?? null,
    postpone: (state, ms) => ({
      ...state,
      nextAtMs: state.nextAtMs && state.nextAtMs + ms,
      clock: state.clock && { ...state.clock, endsAtMs: state.clock.endsAtMs + ms },
    }),
    withClockStopped: (state) => state,
  }
}

/** Returns the seconds left on the visible countdown; null if there is none. */
export function pacedSeconds({ clock }: PacedState<unknown>, nowMs: number): number | null {
  return clock && Math.min(clock.totalSec, secondsUntil(clock.endsAtMs, nowMs))
}
