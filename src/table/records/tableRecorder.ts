import { unlockAchievement } from '../../accounts/career/achievements'
import { type CareerStatField, incrementCareerStat } from '../../accounts/career/careerStats'
import type { MatchHistoryMode } from '../../accounts/career/matchHistory'
import { SUITS } from '../../engine/rules/cards'
import type { SeatId } from '../../engine/rules/seats'
import type { TABLE_PHASE, TableScorecard, TableTrickCard, TableView } from '../../engine/view/tableView'
import type { ProductId } from '../../shell/product/product'
import { recordMatchEnd } from './recordMatchEnd'

/** How the match of a table enters the player's history. */
export interface MatchRecord {
  readonly mode: MatchHistoryMode
  /** A match counts once for each id. Without one, once for each time that the table shows its end. */
  readonly matchId?: string
  /** Only its hands, tricks and bids count: matches, wins and trophies are earned in earnest. */
  readonly isPractice?: boolean
}

const STREAK_OF_NOTE = 7
const HAND_IS_OVER: readonly TABLE_PHASE[] = ['SCORECARD', 'MATCH_END']

/** Exactly the points that the bid asked for. */
const isPerfectBid = ({ bidderTeamPoints, bidderTeamTarget }: TableScorecard) => bidderTeamPoints === bidderTeamTarget

/** The player's own team; none for a spectator. */
const teamOf = (seats: TableView['seats']) => seats.find((seat) => seat.isLocalPlayer)?.team

function isRoyal(trick: readonly TableTrickCard[]): boolean {
  const seen = trick.filter(({ visibility }) => visibility !== 'CLOSED_UNREVEALED').map(({ card }) => card)
  return SUITS.some((suit) => ['J', 'Q'].every((rank) => seen.some((card) => card.suit === suit && card.rank === rank)))
}

/**
 * Follows the views of one table and writes what happens into the player's career. A view may be shown any number of
 * times: everything counts once.
 */
export function createTableRecorder(gameId: ProductId) {
  let phase: TABLE_PHASE | null = null
  /** A hand has been seen that is not over yet: a table that opens on its result has counted it before. */
  let isHandOpen = false
  let lastTrick = 0
  let lastRoyalTrick = 0
  let streak: { owner: SeatId | null; tricks: number } = { owner: null, tricks: 0 }

  const count = (field: CareerStatField) => incrementCareerStat(field, 1, gameId)

  function followTrick({ trickWinner, trick, seats }: TableView, isPractice: boolean) {
    if (!trickWinner) return
    const { id: owner, trickNumber } = trickWinner
    const winner = seats.find(({ id }) => id === owner)
    const isOwnSide = winner !== undefined && winner.team === teamOf(seats)
    if (trickNumber !== lastRoyalTrick && isOwnSide && isRoyal(trick)) {
      lastRoyalTrick = trickNumber
      count('royalMatches')
      if (!isPractice) unlockAchievement('ach_royal_match', gameId)
    }
    if (trickNumber === lastTrick) return
    lastTrick = trickNumber
    if (winner?.isLocalPlayer) count('tricksWon')
    streak = { owner, tricks: streak.owner === owner ? streak.tricks + 1 : 1 }
    if (streak.tricks >= STREAK_OF_NOTE && isOwnSide && !isPractice) unlockAchievement('ach_trick_streak_7', gameId)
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
    const isOver = HAND_IS_OVER.includes(phase)
    if (isOver && isHandOpen) endHand(view, isPractice)
    isHandOpen = !isOver
    if (isNewPhase && phase === 'DEAL_FIRST_4') startHand()
    if (isNewPhase && phase === 'MATCH_END' && !isPractice) endMatch(view, match)
    followTrick(view, isPractice)
  }
}
