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
  /** It leaves nothing in the player's career: neither figures nor trophies. */
  readonly isPractice?: boolean
}

const STREAK_OF_NOTE = 7

/** Exactly the points that the bid asked for. */
const isPerfectBid = ({ bidderTeamPoints, bidderTeamTarget }: TableScorecard) => bidderTeamPoints === bidderTeamTarget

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
  let isBidCounted = false
  let lastTrick = 0
  let lastRoyalTrick = 0
  let streak: { owner: SeatId | null; tricks: number } = { owner: null, tricks: 0 }

  const count = (field: CareerStatField) => incrementCareerStat(field, 1, gameId)

  function followTrick({ trickWinner, trick, seats }: TableView) {
    if (!trickWinner) return
    const { id: owner, trickNumber } = trickWinner
    if (trickNumber !== lastRoyalTrick && isRoyal(trick)) {
      lastRoyalTrick = trickNumber
      unlockAchievement('ach_royal_match', gameId)
      count('royalMatches')
    }
    if (trickNumber === lastTrick) return
    lastTrick = trickNumber
    if (seats.some((seat) => seat.isLocalPlayer && seat.id === owner)) count('tricksWon')
    streak = { owner, tricks: streak.owner === owner ? streak.tricks + 1 : 1 }
    if (streak.tricks >= STREAK_OF_NOTE) unlockAchievement('ach_trick_streak_7', gameId)
  }

  function startHand() {
    lastTrick = 0
    lastRoyalTrick = 0
    streak = { owner: null, tricks: 0 }
    unlockAchievement('ach_first_hand', gameId)
    count('handsPlayed')
  }

  function endMatch({ seats, score }: TableView, { mode, matchId }: MatchRecord) {
    const team = seats.find((seat) => seat.isLocalPlayer)?.team
    if (!team) return
    const lifelines = { A: score.teamA.lifelines, B: score.teamB.lifelines }
    recordMatchEnd(gameId, lifelines, team, mode, matchId ?? `m_${Date.now().toString(36)}`)
  }

  return (view: TableView, match: MatchRecord): void => {
    const isNewPhase = view.phase !== phase
    phase = view.phase
    if (isNewPhase) isBidCounted = false
    if (isNewPhase && phase === 'DEAL_FIRST_4') startHand()
    if (isNewPhase && phase === 'MATCH_END') endMatch(view, match)
    if (phase === 'SCORECARD' && !isBidCounted && view.scorecard && isPerfectBid(view.scorecard)) {
      isBidCounted = true
      unlockAchievement('ach_perfect_bid', gameId)
      count('perfectBids')
    }
    followTrick(view)
  }
}
