import { applyKestaniAction, createKestaniMatch, type KestaniAction } from '../match/match'
import type { KestaniMatchState } from '../match/matchState'
import { activeKestaniSeat } from '../match/turns'
import { SEATS } from '../rules/seats'
import { botMove } from './botMove'

/** A match that needs more steps than this is stuck. */
const MAX_STEPS = 20_000

/**
 * Plays a whole match of four bots. The same seed gives the same match. `watch` is called after every step and may
 * throw.
 */
export function runKestaniMatch(
  matchSeed: number,
  watch: (state: KestaniMatchState, action: KestaniAction) => void = () => {},
  choose: typeof botMove = botMove,
): KestaniMatchState {
  let state = createKestaniMatch({
    players: SEATS.map((seat) => ({ seat, displayName: seat, isBot: true })),
    matchSeed,
  })
  for (let i = 0; i < MAX_STEPS && state.phase !== 'MATCH_OVER'; i++) {
    const seat = activeKestaniSeat(state)
    const action: KestaniAction = seat ? choose(state, seat) : { type: 'ADVANCE_AFTER_HAND' }
    state = applyKestaniAction(state, action)
    watch(state, action)
  }
  if (state.phase !== 'MATCH_OVER') throw new Error(`Match ${matchSeed} does not end`)
  return state
}
