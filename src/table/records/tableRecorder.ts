import { unlockAchievement } from '../../accounts/career/achievements'
import { type CareerStatField, incrementCareerStat } from '../../accounts/career/careerStats'
import type { MatchHistoryMode } from '../../accounts/career/matchHistory'
import { SUITS } from '../../engine/rules/cards'
import type { SeatId } from '../../engine/rules/seats'
import type { TABLE_PHASE, TableScorecard, TableTrickCard, TableView } from '../../engine/view/tableView'
import type { ProductId } from '../../shell/product/product'
import { recordMatchEnd } from './recordMatchEnd'

/** How the match is recorded in the player's history. */
export interface MatchRecord {
  readonly mode: MatchHistoryMode
  /**
   * The id with which a match is counted only once. Without an id, the match is counted each time a table shows its
   * end.
   */
  readonly matchId?: string
  /** True for practice matches, in which hands, tricks and bids are counted, but no matches, wins or trophies. */
  readonly isPractice?: boolean
}

const ACHIEVEMENT_STREAK = 7
const PHASES_AFTER_HAND: readonly TABLE_PHASE[] = ['SCORECARD', 'MATCH_END']

/** True if the bidding team took exactly the points that it needed. */
const isPerfectBid = ({ bidderTeamPoints, bidderTeamTarget }: TableScorecard) => bidderTeamPoints === bidderTeamTarget

/** Returns the player's team, or undefined for a spectator. */
const teamOf = (seats: TableView['seats']) => seats.find((seat) => seat.isLocalPlayer)?.team

function hasJackAndQueen(trick: readonly TableTrickCard[]): boolean {
  const visibleCards = trick.filter(({ visibility }) => visibility !== 'CLOSED_UNREVEALED').map(({ card }) => card)
  return SUITS.some((suit) =>
    ['J', 'Q'].every((rank) => visibleCards.some((card) => card.suit === suit && card.rank === rank)),
  )
}

/**
 * Returns a function that records the events of one table in the player's career. Each event counts once, even if the
 * same view is passed in repeatedly.
 */
export function createTableRecorder(gameId: ProductId) {
  let phase: TABLE_PHASE | null = null
  /**
   * True while a hand is being played. It stays false if the page is loaded after the end of a hand, because that
   * hand was already counted.
   */
  let isHandOpen = false
  let lastTrick = 0
  let lastRoyalTrick = 0
  let streak: { owner: SeatId | null; tricks: number } = { owner: null, tricks: 0 }

  const count = (field: CareerStatField) => incrementCareerStat(field, 1, gameId)

  function recordTrick({ trickWinner, trick, seats }: TableView, isPractice: boolean) {
    if (!trickWinner) return
    const { id: owner, trickNumber } = trickWinner
    const winner = seats.find(({ id }) => id === owner)
    const isOwnSide = winner !== undefined && winner.team === teamOf(seats)
    if (trickNumber !== lastRoyalTrick && isOwnSide && hasJackAndQueen(trick)) {
      lastRoyalTrick = trickNumber
      count('royalMatches')
      if (!isPractice) unlockAchievement('ach_royal_match', gameId)
    }
    if (trickNumber === lastTrick) return
    lastTrick = trickNumber
    if (winner?.isLocalPlayer) count('tricksWon')
    streak = { owner, tricks: streak.owner === owner ? streak.tricks + 1 : 1 }
    if (streak.tricks >= ACHIEVEMENT_STREAK && isOwnSide && !isPractice) unlockAchievement('ach_trick_streak_7', gameId)
  }

  function startHand() {
    lastTrick = 0
    lastRoyalTrick = 0
    streak = { owner: null, tricks: 0 }
  }

  function endHand({ scorecard, seats }: TableView, isPractice: boolean) {
    count('handsPlayed')
    const team = teamOf(seats)
    const isPerfect =
      scorecard !== null && isPerfectBid(scorecard) && seats.find(({ id }) => id === scorecard.bidder)?.team === team
    if (isPerfect) count('perfectBids')
    if (isPractice) return
    unlockAchievement('ach_first_hand', gameId)
    if (isPerfect) unlockAchievement('ach_perfect_bid', gameId)
    if (scorecard && scorecard.handWinnerTeam === team) count('handsWon')
  }

  function endMatch({ seats, score }: TableView, { mode, matchId }: MatchRecord) {
    const team = teamOf(seats)
    if (!team) return
    const lifelines = { A: score.teamA.lifelines, B: score.teamB.lifelines }
    recordMatchEnd(gameId, lifelines, team, mode, matchId ?? `m_${Date.now().toString(36)}`)
  }

  return (view: TableView, match: MatchRecord): void => {
    const isNewPhase = view.phase !== phase
    phase = view.phase
    const { isPractice = false } = match
    const isOver = PHASES_AFTER_HAND.includes(phase)
    if (isOver && isHandOpen) endHand(view, isPractice)
    isHandOpen = !isOver
    if (isNewPhase && phase === 'DEAL_FIRST_4') startHand()
    if (isNewPhase && phase === 'MATCH_END' && !isPractice) endMatch(view, match)
    recordTrick(view, isPractice)
  }
}
