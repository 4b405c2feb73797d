/*
 * Collects the results of a match hand by hand and turns them into the final summary. `logHand`
 * returns a new log with one more record and updated totals per seat, and `summaryOf` combines
 * that log with the final state of the match. The log has to be extended while the state still
 * holds the tricks of the scored hand.
 */
import { SUIT_GLYPHS } from '../../engine/rules/cards'
import type { MatchOutcome } from '../../engine/rules/lifelines'
import { otherTeam } from '../../engine/rules/seats'
import type { KestaniHandRecord, KestaniMatchSummaryEnvelope } from '../handOff/matchSummary'
import { type KestaniMatchState, playerAt } from '../match/matchState'
import { kestaniTeamLetter, type SeatId, type Team } from '../rules/seats'
import { kestaniTrickPoints } from '../rules/tricks'

/** The log of a match, with data that the match itself does not keep between hands. */
export interface MatchLog {
  readonly hands: readonly KestaniHandRecord[]
  /** The card points that each seat has won in tricks. */
  readonly pointsBySeat: Readonly<Record<SeatId, number>>
  /** The number of hands in which each seat won the bidding. */
  readonly wonBidsBySeat: Readonly<Record<SeatId, number>>
}

/**
 * Shared by both totals of the empty log, so it must not be changed; `logHand` adds to a copy.
 */
const ZERO_PER_SEAT: Readonly<Record<SeatId, number>> = { P1: 0, P2: 0, P3: 0, P4: 0 }

export const EMPTY_LOG: MatchLog = { hands: [], pointsBySeat: ZERO_PER_SEAT, wonBidsBySeat: ZERO_PER_SEAT }

/**
 * `||` also replaces an empty name with the dash, which `??` would keep.
 */
const nameOf = (match: KestaniMatchState, seat: SeatId) => playerAt(match, seat)?.displayName || '—'

/** Adds the hand that was just scored to the log. */
export function logHand(log: MatchLog, match: KestaniMatchState): MatchLog {
  const { lastHandResult: result, trump, completedTricks, trickWinners, handIndex } = match
  if (!result) return log
  const { bidder, bidderTeam, finalBid, bidderTeamPoints, opponentTeamPoints, bidderWon, trumpSuit } = result
  const pointsBySeat = { ...log.pointsBySeat }
  // Trick `i` belongs to the seat at `trickWinners[i]`, so both lists must have the same order.
  completedTricks.forEach((trick, i) => {
    pointsBySeat[trickWinners[i]] += kestaniTrickPoints(trick)
  })
  // The result is stored by bidder and opponent, but the record by team. If B bids and wins 18
  // points against 11, `capturedA` is 11 and `capturedB` is 18.
  const isTeamA = bidderTeam === 'A'
  const hand: KestaniHandRecord = {
    n: handIndex + 1,
    bidder: nameOf(match, bidder),
    bid: finalBid,
    trumpSuit: SUIT_GLYPHS[trumpSuit],
    trumpRevealed: trump?.revealed ?? false,
    meta: bidderWon
      ? `Made with ${bidderTeamPoints} of 29 points`
      : `Set: ${bidderTeamPoints} of the ${finalBid} points needed`,
    capturedA: isTeamA ? bidderTeamPoints : opponentTeamPoints,
    capturedB: isTeamA ? opponentTeamPoints : bidderTeamPoints,
    winnerTeam: bidderWon ? bidderTeam : otherTeam(bidderTeam),
  }
  return {
    hands: [...log.hands, hand],
    pointsBySeat,
    wonBidsBySeat: { ...log.wonBidsBySeat, [bidder]: log.wonBidsBySeat[bidder] + 1 },
  }
}

function localOutcome({ matchWinnerTeam, humanSeat }: KestaniMatchState): MatchOutcome {
  // A match without a winner, such as one still in play, counts as a draw.
  if (!matchWinnerTeam) return 'draw'
  return matchWinnerTeam === kestaniTeamLetter(humanSeat) ? 'win' : 'loss'
}

export function summaryOf(
  match: KestaniMatchState,
  { hands, pointsBySeat, wonBidsBySeat }: MatchLog,
  matchId: string | null,
): KestaniMatchSummaryEnvelope {
  const outcome = localOutcome(match)
  const { A, B } = match.matchPoints
  // `isAhead` compares life points strictly, so with equal points both teams get a score of 0.
  const team = (letter: Team, seats: readonly SeatId[], isAhead: boolean) => ({
    name: `Team ${letter}`,
    players: seats.map((seat) => nameOf(match, seat)),
    score: isAhead ? hands.length : 0,
  })
  // The seat depends on the outcome and not on the points won: P1 after a win, P2 after a loss or
  // a draw.
  const best = outcome === 'win' ? 'P1' : 'P2'
  return {
    outcome,
    localOutcome: outcome,
    teamA: team('A', ['P1', 'P3'], A > B),
    teamB: team('B', ['P2', 'P4'], B > A),
    hands,
    mvp: {
      player: nameOf(match, best),
      team: kestaniTeamLetter(best),
      pointsCaptured: pointsBySeat[best],
      bidsWon: wonBidsBySeat[best],
    },
    finalLifePoints: { A, B },
    matchId,
  }
}
