import { biddingFacts, higherBidValues, seatsYetToBid } from '../../src/engine/match/biddingRights'
import { createMatch, type MatchEvent, nextMatchDeadline, updateMatch } from '../../src/engine/match/match'
import { LOCAL_MATCH_SETTINGS, type MatchSettings } from '../../src/engine/match/matchSettings'
import type { MatchPhase, MatchState } from '../../src/engine/match/matchState'
import { legalCards } from '../../src/engine/match/play'
import { seededRandom } from '../../src/engine/match/seededRandom'
import { compareRanks } from '../../src/engine/rules/cards'
import { type SeatId, TEAM_OF_SEAT } from '../../src/engine/rules/seats'
import type { Habit, MatchResult, TeamStyles } from './teamStyle'

interface HabitActions {
  readonly phases: readonly MatchPhase[]
  readonly act: (match: Readonly<MatchState>, seat: SeatId) => MatchEvent
}

const FIRST_BIDS: readonly MatchPhase[] = ['FIRST_ASK_OPEN', 'FIRST_OUTBID']

const bidLowest: HabitActions['act'] = (match, seat) => ({
  kind: 'bid',
  seat,
  value: higherBidValues(biddingFacts(match))[0],
})

/** Plays the strongest legal card, or with a direction of -1 the weakest. */
const playBest =
  (direction: 1 | -1): HabitActions['act'] =>
  (match, seat) => {
    const [card] = legalCards(match, seat).sort((a, b) => direction * compareRanks(b.rank, a.rank))
    return { kind: 'playCard', seat, cardId: card.id }
  }

const HABITS: Readonly<Record<Habit, HabitActions>> = {
  'always passes': {
    phases: [...FIRST_BIDS, 'HIGH_ASK_INITIAL', 'HIGH_ASK_COUNTER'],
    act: (match, seat) => (match.phase === 'FIRST_ASK_OPEN' ? bidLowest(match, seat) : { kind: 'pass', seat }),
  },
  'always bids': { phases: FIRST_BIDS, act: bidLowest },
  'highest card': { phases: ['PLAYING'], act: playBest(1) },
  'lowest card': { phases: ['PLAYING'], act: playBest(-1) },
}

/** The cards are dealt without delays, and each player decides alone whether to pass, as at a table with friends. */
const SETTINGS: MatchSettings = { ...LOCAL_MATCH_SETTINGS, dealTiming: null, passClosesWindow: false }

/** Plays a whole match. Its hands have the same cards for all teams. */
export function playMatchOf304(matchSeed: number, teams: TeamStyles): MatchResult {
  /** Returns the actions of a seat whose habit decides in this phase. All other decisions are left to bots. */
  const habitOf = (seat: SeatId, phase: MatchPhase): HabitActions | null => {
    const { habit } = teams[TEAM_OF_SEAT[seat]]
    return habit && HABITS[habit].phases.includes(phase) ? HABITS[habit] : null
  }
  const botsIn = (phase: MatchPhase): MatchState['bots'] => {
    const [A, B] = [!habitOf('P1', phase), !habitOf('P2', phase)]
    return { P1: A, P2: B, P3: A, P4: B }
  }
  const findHabitEvent = (match: Readonly<MatchState>): MatchEvent | undefined => {
    const seats = match.phase === 'PLAYING' ? [match.activePlayer] : seatsYetToBid(match)
    const seat = seats.find((waiting) => habitOf(waiting, match.phase))
    return seat && habitOf(seat, match.phase)?.act(match, seat)
  }

  const [a, b] = [teams.A.level, teams.B.level]
  const settings = { ...SETTINGS, levels: { P1: a, P2: b, P3: a, P4: b } }
  let now = 0
  let redeals = 0
  let bids = 0
  let handsWithSecondBid = 0
  let { match } = createMatch(settings, botsIn('DEAL_FIRST_4'), { now, random: seededRandom(matchSeed) })
  while (!match.ending) {
    const event = findHabitEvent(match) ?? { kind: 'tick' }
    if (event.kind === 'tick') now = Math.max(now, nextMatchDeadline(match) ?? now)
    if (match.phase.startsWith('INVALID')) redeals += 1
    // Each deal has a seed of its own, because the teams' bids change how many random numbers a hand uses.
    const random = seededRandom(matchSeed * 10_007 + match.handNumber * 101 + redeals)
    const update = updateMatch({ ...match, bots: botsIn(match.phase) }, event, { now, random })
    if (update.error) throw new Error(`Match ${matchSeed}: ${event.kind} in ${match.phase} failed: ${update.error}`)
    match = update.match
    for (const { kind } of update.effects) {
      if (kind === 'handStarted') {
        bids = 0
        redeals = 0
      }
      if (kind === 'bidPlaced') bids += 1
      if (kind === 'handScored' && bids > 1) handsWithSecondBid += 1
    }
  }
  return { winner: match.lifelines.A > 0 ? 'A' : 'B', hands: match.handNumber, handsWithSecondBid }
}
