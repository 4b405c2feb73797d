import { levelProgress } from '../../accounts/career/levels'
import { useCareer } from '../../accounts/career/useCareer'
import { CountedNumber, useAnimatedNumber } from '../../shell/controls/CountedNumber'
import { formatCount } from '../../shell/texts/numberTexts'
import { areCupsOver } from '../catalogues/cupSeason'
import { DAILY_MISSIONS } from '../catalogues/dailyMissions'
import { MATCH_COMPLETION_REWARD, MATCH_WIN_BONUS } from '../catalogues/prices'
import type { ProgressionState } from '../progression/progressionState'
import { HeroCoinMedallion, HeroProgressRing, HeroRatingMedallion } from './HeroMedallions'
import { StatPanel } from './StatPanel'

type StatProps = { state: ProgressionState }
/** Props of a panel that shows XP. `xp` is `null` until it is loaded. */
type XpProps = StatProps & { xp: number | null }

/**
 * Returns the numbers of matches, wins and hands that the profile page also shows. They include matches on other
 * devices and matches played as a guest.
 */
function useMatchCounts({ completedMatches, wonMatches, completedHands }: ProgressionState) {
  const career = useCareer()
  return {
    /** Formats a count, or returns a dash until the account's career is loaded. */
    formatWhenLoaded: (count: number) => (career.isKnown ? formatCount(count) : '—'),
    played: Math.max(completedMatches, career.matchesPlayed),
    won: Math.max(wonMatches, career.matchesWon),
    hands: Math.max(completedHands, career.handsPlayed),
    // Matches played as a guest are not counted here, because they earn no reward.
    rewardedMatches: career.includesOtherDevices
      ? Math.max(completedMatches, career.matchesPlayed - career.guestMatches)
      : completedMatches,
    rewardedWins: career.includesOtherDevices ? Math.max(wonMatches, career.matchesWon - career.guestWins) : wonMatches,
  }
}

const wholeNumberText = (value: number) => formatCount(Math.floor(value))

export function LevelPanel({ state, xp }: XpProps) {
  const { formatWhenLoaded, played, hands } = useMatchCounts(state)
  const { level, progress01, xpToNext } = levelProgress(xp ?? 0)
  const shownLevel = xp === null ? '—' : String(level)
  return (
    <StatPanel
      id="level"
      medallion={<HeroProgressRing label={shownLevel} progress={progress01} testId="progression-detail-level-ring" />}
      eyebrow="Player Level"
      value={shownLevel}
      sub={
        xp === null ? (
          'Your level shows as soon as your wallet does.'
        ) : (
          <>
            <b>{xpToNext} XP</b> to Level {level + 1}
          </>
        )
      }
      details={[
        { id: 'xp', label: 'Total XP', value: xp === null ? '—' : wholeNumberText(xp) },
        { id: 'matches', label: 'Matches', value: formatWhenLoaded(played) },
        { id: 'hands', label: 'Hands', value: formatWhenLoaded(hands) },
      ]}
    />
  )
}

export function XpPanel({ state, xp, isGuest }: XpProps & { isGuest: boolean }) {
  const { formatWhenLoaded, rewardedMatches, rewardedWins, hands } = useMatchCounts(state)
  const shownXp = useAnimatedNumber(xp ?? 0)
  return (
    <StatPanel
      id="xp"
      medallion={
        <HeroProgressRing label="XP" progress={levelProgress(xp ?? 0).progress01} testId="progression-detail-xp-ring" />
      }
      eyebrow="Total XP"
      value={xp === null ? '—' : formatCount(shownXp)}
      sub={
        isGuest
          ? 'With an account, finishing hands, winning matches, and completing daily missions earn XP.'
          : 'Earned by finishing hands, winning matches, and completing daily missions.'
      }
      details={[
        { id: 'match', label: 'From matches', value: formatWhenLoaded(rewardedMatches * MATCH_COMPLETION_REWARD.xp) },
        { id: 'wins', label: 'From wins', value: formatWhenLoaded(rewardedWins * MATCH_WIN_BONUS.xp) },
        { id: 'hands', label: 'Hands played', value: formatWhenLoaded(hands) },
      ]}
    />
  )
}

type CoinsPanelProps = StatProps & { todayIso: string; balance: number | null; isGuest: boolean }

export function CoinsPanel({ state, todayIso, balance, isGuest }: CoinsPanelProps) {
  const { velmoraCoins, dailyRewardStreak, dailyMissionProgress, claimedDailyMissions } = state
  const { formatWhenLoaded, won } = useMatchCounts(state)
  const earnedFrom = isGuest
    ? 'the daily reward, and with an account also from missions and matches'
    : 'daily bonus, missions, and match rewards'
  const claimedToday = dailyMissionProgress.dateIso === todayIso ? claimedDailyMissions.length : 0
  return (
    <StatPanel
      id="coins"
      medallion={<HeroCoinMedallion testId="progression-detail-coins-medallion" />}
      eyebrow="Velmora Coins"
      value={balance === null ? '—' : <CountedNumber value={balance} format={formatCount} />}
      sub={`In-game soft currency. Earned from ${earnedFrom}.`}
      details={[
        { id: 'daily', label: 'Daily reward', value: `${dailyRewardStreak} / 7` },
        { id: 'matches', label: 'Match wins', value: formatWhenLoaded(won) },
        { id: 'claimed', label: 'Missions today', value: `${claimedToday} / ${DAILY_MISSIONS.length}` },
      ]}
    >
      <p className="progression-note" data-testid="progression-detail-coins-footnote">
        In-game soft currency only · no cash value · no betting · no deposits or withdrawals.
      </p>
      <p className="progression-note v-unseen-low" data-testid="progression-detail-coins-note">
        Velmora Coins are an in-game soft currency only. No cash value. No betting. No deposits or withdrawals. Used for{' '}
        {!areCupsOver() && 'tournament entries and '}in-game progression. Earned through {earnedFrom}.
      </p>
      {!isGuest && (
        <p className="progression-note" data-testid="progression-detail-coins-source">
          This is your account's balance. Streaks, missions and levels reached in matches pay into coins on this device:{' '}
          <b>{wholeNumberText(velmoraCoins)}</b> now, for the season pass and the item collection.
        </p>
      )}
    </StatPanel>
  )
}

export function RatingPanel({ state, rating }: StatProps & { rating: number | null }) {
  const { formatWhenLoaded, played, won } = useMatchCounts(state)
  const winRate = played > 0 ? Math.round((won / played) * 100) : 0
  return (
    <StatPanel
      id="rating"
      medallion={<HeroRatingMedallion testId="progression-detail-rating-medallion" />}
      eyebrow="Provisional Rating"
      value={rating === null ? '—' : wholeNumberText(rating)}
      sub={
        played === 0
          ? 'Play rated matches to unlock your first rank.'
          : `${formatCount(won)} of ${formatCount(played)} matches won so far.`
      }
      details={[
        { id: 'matches', label: 'Matches', value: formatWhenLoaded(played) },
        { id: 'wins', label: 'Wins', value: formatWhenLoaded(won) },
        { id: 'rate', label: 'Win rate', value: `${winRate}%` },
      ]}
    >
      <p className="progression-note" data-testid="progression-detail-rating-footnote">
        Provisional · does not affect matchmaking, gameplay, or any in-game advantage.
      </p>
      <p className="progression-note v-unseen-low" data-testid="progression-detail-rating-note">
        Rated progression is coming soon. The number above is a Provisional rating and does not affect gameplay,
        matchmaking strength, or any in-game advantage. Cosmetics, table tiers, XP, and rating never change card
        strength, bidding, trump, scoring, or bot behaviour.
      </p>
    </StatPanel>
  )
}
