import { unlockAchievement } from '../../accounts/career/achievements'
import { incrementCareerStat } from '../../accounts/career/careerStats'
import {
  appendMatchHistory,
  listMatchHistory,
  type MatchHistoryMode,
  type MatchHistoryOutcome,
} from '../../accounts/career/matchHistory'
import type { GameId } from '../../accounts/career/perGame'
import { readText, writeText } from '../../shell/storage/storage'

/** Lifelines left at the end of a match. */
export interface FinalLives {
  readonly mine: number
  readonly theirs: number
}

const WINS_OF_A_MASTER = 10

export function outcomeOf({ mine, theirs }: FinalLives): MatchHistoryOutcome {
  if (mine === theirs) return 'tied'
  return mine > theirs ? 'won' : 'lost'
}

/** The counter that a damaged record of the career cannot take with it. */
function countWin(gameId: GameId): void {
  const key = `${gameId}.achievements.matchWins.v1`
  const wins = (Number.parseInt(readText(key) ?? '', 10) || 0) + 1
  writeText(key, String(wins))
  if (wins >= WINS_OF_A_MASTER) unlockAchievement('ach_match_master', gameId)
}

/**
 * Writes a finished match into the player's career. A match counts once, however often its end is reported: its id is
 * the history's, so this holds after a reload, too.
 */
export function recordMatchEnd(
  gameId: GameId,
  outcome: MatchHistoryOutcome,
  lives: FinalLives,
  mode: MatchHistoryMode,
  matchId: string,
): void {
  if (listMatchHistory(undefined, gameId).some(({ id }) => id === matchId)) return
  appendMatchHistory({ id: matchId, outcome, myLives: lives.mine, opLives: lives.theirs, mode }, gameId)
  incrementCareerStat('matchesPlayed', 1, gameId)
  if (outcome !== 'won') return
  incrementCareerStat('matchesWon', 1, gameId)
  unlockAchievement('ach_first_win', gameId)
  countWin(gameId)
}
