import { MATCH_MASTER_WINS, unlockAchievement } from '../../accounts/career/achievements'
import { incrementCareerStat } from '../../accounts/career/careerStats'
import { appendMatchHistory, listMatchHistory, type MatchHistoryMode } from '../../accounts/career/matchHistory'
import { type MatchLifelines, matchOutcome } from '../../engine/rules/lifelines'
import { otherTeam, type Team } from '../../engine/rules/seats'
import type { ProductId } from '../../shell/product/product'
import { readText, writeText } from '../../shell/storage/storage'
import { playerKey } from '../../shell/storage/storageNamespaces'

const HISTORY_OUTCOMES = { win: 'won', loss: 'lost', draw: 'tied' } as const

/** Counts the player's wins. The count has its own storage key, so that it survives if the career record is damaged. */
function countWin(gameId: ProductId): void {
  const key = playerKey(`${gameId}.achievements.matchWins.v1`)
  const wins = (Number.parseInt(readText(key) ?? '', 10) || 0) + 1
  writeText(key, String(wins))
  if (wins >= MATCH_MASTER_WINS) unlockAchievement('ach_match_master', gameId)
}

/**
 * Adds a finished match to the player's career. Repeated calls and page reloads do not count a match twice, because the
 * match history contains its id. `endedAt` is missing for a match that has just ended.
 */
export function recordMatchEnd(
  gameId: ProductId,
  lifelines: MatchLifelines,
  team: Team,
  mode: MatchHistoryMode,
  matchId: string,
  endedAt?: string,
): void {
  if (listMatchHistory(undefined, gameId).some(({ id }) => id === matchId)) return
  const outcome = HISTORY_OUTCOMES[matchOutcome(lifelines, team)]
  appendMatchHistory(
    { id: matchId, outcome, myLives: lifelines[team], opLives: lifelines[otherTeam(team)], mode, endedAt },
    gameId,
  )
  incrementCareerStat('matchesPlayed', 1, gameId)
  if (outcome !== 'won') return
  incrementCareerStat('matchesWon', 1, gameId)
  unlockAchievement('ach_first_win', gameId)
  countWin(gameId)
}
