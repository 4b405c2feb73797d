/*
 * Turns the engine's match functions into a game that the local driver can run, with an optional
 * seed for repeatable cards. The driver owns the state and passes it in on every call; the only
 * thing kept here is the seeded generator, which advances as the engine draws from it.
 */
import { createMatch, type MatchEvent, nextMatchDeadline, updateMatch } from '../../engine/match/match'
import type { MatchSettings } from '../../engine/match/matchSettings'
import type { MatchEffect, MatchState } from '../../engine/match/matchState'
import { postponeMatch } from '../../engine/match/postponeMatch'
import { seededRandom } from '../../engine/match/seededRandom'
import type { LocalGame, TickContext } from './localGame'

/** P1 is the local player. */
const BOT_SEATS = { P1: false, P2: true, P3: true, P4: true }

export interface LocalMatchSettings extends MatchSettings {
  /** Determines the cards. They are random by default. */
  readonly seed?: number
}

/** A local match of 304, for `createLocalDriver`. */
export function localMatchGame({
  seed,
  ...settings
}: LocalMatchSettings): LocalGame<Readonly<MatchState>, MatchEvent, MatchEffect> {
  // Created once per game and shared by begin and every update, so the sequence continues instead
  // of restarting. The check is against undefined, so 0 is a valid seed.
  const seeded = seed === undefined ? {} : { random: seededRandom(seed) }
  // The seeded generator is spread last because it has to replace the random source that comes
  // with the driver's context.
  const contextOf = (tickContext: TickContext) => ({
    ...tickContext,
    pacing: window.__v304_pacingMode,
    ...seeded,
  })
  return {
    begin: (tickContext) => createMatch(settings, BOT_SEATS, contextOf(tickContext)).match,
    update(before, event, tickContext) {
      const { match, effects, error: reason } = updateMatch(before, event, contextOf(tickContext))
      return reason === null ? { state: match, effects } : null
    },
    nextDeadline: nextMatchDeadline,
    visibleDeadline({ clock, invalidHand, scorecardEndsAtMs }) {
      const clockEndsAtMs = clock && clock.stoppedAtMs === null ? clock.endsAtMs : null
      // With a scorecard ending at 9000 and a running clock ending at 5000, the result is 9000; an
      // invalid hand would come before both.
      return invalidHand?.endsAtMs ?? scorecardEndsAtMs ?? clockEndsAtMs
    },
    postpone: postponeMatch,
    withClockStopped(match, nowMs) {
      // A match without a clock keeps its null, and a clock already stopped keeps its first stop
      // time.
      const clock = match.clock && { ...match.clock, stoppedAtMs: match.clock.stoppedAtMs ?? nowMs }
      return { ...match, clock }
    },
  }
}
