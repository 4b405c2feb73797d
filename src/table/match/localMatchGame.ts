import { createMatch, type MatchEvent, nextMatchDeadline, updateMatch } from '../../engine/match/match'
import type { MatchSettings } from '../../engine/match/matchSettings'
import type { MatchEffect, MatchState } from '../../engine/match/matchState'
import { postponeMatch } from '../../engine/match/postponeMatch'
import type { LocalGame, TickContext } from './localGame'

/** P1 is the local player. */
const BOT_SEATS = { P1: false, P2: true, P3: true, P4: true }

const withBotPacing = (tickContext: TickContext) => ({ ...tickContext, pacing: window.__v304_pacingMode })

/** A local match of 304, for `createLocalDriver`. */
export function localMatchGame(settings: MatchSettings): LocalGame<Readonly<MatchState>, MatchEvent, MatchEffect> {
  return {
    begin: (tickContext) => createMatch(settings, BOT_SEATS, withBotPacing(tickContext)).match,
    update(before, event, tickContext) {
      const { match, effects, error: reason } = updateMatch(before, event, withBotPacing(tickContext))
      return reason === null ? { state: match, effects } : null
    },
    nextDeadline: nextMatchDeadline,
    visibleDeadline({ clock, invalidHand, scorecardEndsAtMs }) {
      const clockEndsAtMs = clock && clock.stoppedAtMs === null ? clock.endsAtMs : null
      return invalidHand?.endsAtMs ?? scorecardEndsAtMs ?? clockEndsAtMs
    },
    postpone: postponeMatch,
    withClockStopped(match, nowMs) {
      const clock = match.clock && { ...match.clock, stoppedAtMs: match.clock.stoppedAtMs ?? nowMs }
      return { ...match, clock }
    },
  }
}
