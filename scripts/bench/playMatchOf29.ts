/*
 * Plays one seeded match of 29 between two teams and reports the winner, the number of hands and
 * how many hands had more than one bid. For each move, the team of the seat decides whether a
 * habit or botMove chooses, and a habit falls back to botMove wherever it does not apply. The same
 * run feeds the bid counter.
 */
import { botTierForLevel } from '../../src/engine/rules/botNames'
import type { KestaniMatchState } from '../../src/game29/match/matchState'
import { kestaniLegalBids, legalKestaniPlays, mustPlayClosed } from '../../src/game29/match/turns'
import { botMove } from '../../src/game29/players/botMove'
import { highestCard, lowestCard } from '../../src/game29/players/cardStrength'
import { runKestaniMatch } from '../../src/game29/players/runMatch'
import { kestaniTeamLetter, type SeatId } from '../../src/game29/rules/seats'
import type { Habit, MatchResult, TeamStyles } from './teamStyle'

type ChooseMove = typeof botMove

const playBest =
  (choose: typeof highestCard): ChooseMove =>
  (state, seat) =>
    state.phase === 'PLAYING'
      ? {
          type: 'PLAY_CARD',
          player: seat,
          card: choose(legalKestaniPlays(state)),
          playClosed: mustPlayClosed(state, seat),
        }
      : botMove(state, seat)

const HABITS: Readonly<Record<Habit, ChooseMove>> = {
  'always passes': (state, seat) =>
    state.phase.startsWith('BIDDING') ? { type: 'PASS_BID', bidder: seat } : botMove(state, seat),
  'always bids': (state, seat) => {
    // Outside the first bidding phase the list is empty, so value is undefined and botMove
    // decides, as it does when no bid is legal.
    const [value] = state.phase === 'BIDDING_PHASE_1' ? kestaniLegalBids(state) : []
    return value ? { type: 'PLACE_BID', bidder: seat, value } : botMove(state, seat)
  },
  'highest card': playBest(highestCard),
  'lowest card': playBest(lowestCard),
}

/** Plays a whole match. Its hands have the same cards for all teams. */
export function playMatchOf29(matchSeed: number, teams: TeamStyles): MatchResult {
  const tierOf = (seat: SeatId) => botTierForLevel(teams[kestaniTeamLetter(seat)].level)
  const chooseMove: ChooseMove = (state, seat) => {
    const { habit } = teams[kestaniTeamLetter(seat)]
    // The tiers are written into a copy for each move, so the state that came in keeps its own.
    const players = state.players.map((player) => ({ ...player, botTier: tierOf(player.seat) }))
    return (habit ? HABITS[habit] : botMove)({ ...state, players }, seat)
  }
  const bidsOfHand = new Map<number, number>()
  const countBids = ({ handIndex }: KestaniMatchState, action: ReturnType<ChooseMove>) => {
    if (action.type === 'PLACE_BID') bidsOfHand.set(handIndex, (bidsOfHand.get(handIndex) ?? 0) + 1)
  }
  const { matchWinnerTeam, handIndex } = runKestaniMatch(matchSeed, countBids, chooseMove)
  // A hand without bids has no entry. Counts of 1, 3 and 2 give two hands.
  const handsWithSecondBid = [...bidsOfHand.values()].filter((bids) => bids > 1).length
  return { winner: matchWinnerTeam === 'A' ? 'A' : 'B', hands: handIndex + 1, handsWithSecondBid }
}
