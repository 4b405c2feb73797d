/*
 * Builds the texts of the statistics tiles from two sources that may disagree: totals in `stats`,
 * and the shorter list of matches saved on this device. The notes therefore distinguish between no
 * matches, none on this device and totals that are still loading.
 */
import { formatCount } from '../../shell/texts/numberTexts'
import { type CareerStats, careerWinRate } from '../career/careerStats'
import { MATCH_HISTORY_LIMIT, type MatchHistoryItem } from '../career/matchHistory'
import type { Career } from '../career/useCareer'
import type { StatTile } from './StatTiles'

const LOADING_NOTE = 'Shows as soon as your account answers'

/**
 * Returns four match statistics. The last two cover only the matches in this device's history, and say so if the others
 * include matches from other devices.
 */
export function careerTiles(
  stats: CareerStats & Partial<Pick<Career, 'isKnown' | 'includesOtherDevices'>>,
  history: readonly MatchHistoryItem[],
): StatTile[] {
  // Plain `CareerStats` without these flags count as known and as coming from this device alone.
  const { isKnown = true, includesOtherDevices = false } = stats
  const { matchesPlayed, matchesWon } = stats
  const winRate = careerWinRate(stats)
  // The largest lead in lives wins, not the most lives: 9 to 1 (lead 8) beats 8 to 1 (lead 7).
  // `filter` returns a new array, so sorting it leaves `history` in order for the streak below.
  const [bestWin] = history
    .filter(({ outcome }) => outcome === 'won')
    .sort((a, b) => b.myLives - b.opLives - (a.myLives - a.opLives))
  // Counts from the start of the list, so the newest match must come first: won, won, lost, won
  // gives 2. Without a match that wasn't won, the index is -1 and the whole history is the streak.
  const endOfStreak = history.findIndex(({ outcome }) => outcome !== 'won')
  const streak = endOfStreak < 0 ? history.length : endOfStreak
  // A full history of wins may cut off older ones. With 20 saved wins and 25 in total the tile
  // shows "20+", but with 20 in total it shows "20".
  const mayBeLonger = streak === MATCH_HISTORY_LIMIT && matchesWon > streak

  const where = includesOtherDevices ? ' on this device' : ''
  const emptyNote = matchesPlayed > 0 || !isKnown ? 'None on this device yet' : 'No matches yet'

  return [
    {
      label: 'Matches',
      value: isKnown ? formatCount(matchesPlayed) : '—',
      note: matchesPlayed > 0 ? `${formatCount(matchesWon)} won` : isKnown ? 'Play a hand to begin' : LOADING_NOTE,
    },
    {
      label: 'Win rate',
      value: winRate === null ? '—' : `${winRate}%`,
      note: winRate !== null ? 'Across all modes' : isKnown ? 'No matches yet' : LOADING_NOTE,
    },
    {
      label: 'Best score',
      value: bestWin ? `${bestWin.myLives} · ${bestWin.opLives}` : '—',
      note: bestWin ? `Lives in a recent win${where}` : history.length > 0 ? `No recent win${where}` : emptyNote,
    },
    {
      label: 'Current streak',
      value: `${streak}${mayBeLonger ? '+' : ''}`,
      note:
        streak === 0
          ? history.length > 0
            ? `No streak${where || ' yet'}`
            : emptyNote
          : streak === 1
            ? `Match won${where}`
            : `Matches won in a row${where}`,
    },
  ]
}
