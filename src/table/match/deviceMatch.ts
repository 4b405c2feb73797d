/*
 * Adapts the match engine to the interface of a local game, with one human seat and three computer
 * seats. Each call hands the state to an engine function and returns a new state, so nothing is
 * stored here between calls.
 */
import { createMatch, type MatchEvent, nextMatchDeadline, updateMatch } from '../../engine/match/match'
import type { MatchSettings } from '../../engine/match/matchSettings'
import type { MatchEffect, MatchState } from '../../engine/match/matchState'
import { postponeMatch } from '../../engine/match/postponeMatch'
import type { GameMoment, LocalGame } from './localGame'

/** P1 is the local player. */
const COMPUTER_SEATS = { P1: false, P2: true, P3: true, P4: true }

/**
 * The pacing mode is read from the window on each call, so a change applies from the next update.
 */
const paced = (moment: GameMoment) => ({ ...moment, pacing: window.__v304_pacingMode })

/** A local match of 304, for `createLocalDriver`. */
export function deviceMatch(settings: MatchSettings): LocalGame<Readonly<MatchState>, MatchEvent, MatchEffect> {
  return {
    begin: (moment) => createMatch(settings, COMPUTER_SEATS, paced(moment)).match,
    update(before, event, moment) {
      const { match, effects, refusal } = updateMatch(before, event, paced(moment))
      return refusal === null ? { state: match, effects } : null
    },
    nextDeadline: nextMatchDeadline,
    shownDeadline({ clock, invalidHand, scorecardEndsAtMs }) {
      // A stopped clock counts as no countdown.
      const running = clock && clock.stoppedAtMs === null ? clock.endsAtMs : null
      // An invalid hand's end wins over the scorecard's, and both win over the turn clock.
      return invalidHand?.endsAtMs ?? scorecardEndsAtMs ?? running
    },
    postpone: postponeMatch,
    withClockStopped(match, nowMs) {
      // An existing stop time is kept, so stopping twice does not move it.
      const clock = match.clock && { ...match.clock, stoppedAtMs: match.clock.stoppedAtMs ?? nowMs }
      return { ...match, clock }
    },
  }
}
