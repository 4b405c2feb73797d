/*
 * Renders two sections of the profile page from the player's career: the lifetime figures and the
 * achievements. Both put their content into `KestaniProfilePanel`, which supplies the frame and
 * heading. The figures depend on the statistics passed in, while the achievements combine these
 * with the unlocked ids from `useTrophies`.
 */
import { findAchievement } from '../../accounts/career/achievements'
import { type CareerStats, careerWinRate } from '../../accounts/career/careerStats'
import type { Career } from '../../accounts/career/useCareer'
import { earnedTrophies } from '../../accounts/profile/profileTrophies'
import { StatTiles } from '../../accounts/profile/StatTiles'
import { TrophyWall } from '../../accounts/profile/TrophyWall'
import { useTrophies } from '../../economy/trophies/useTrophies'
import { ButtonLink } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { Link } from '../../shell/history/Link'
import { PRODUCTS } from '../../shell/product/product'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { KestaniProfilePanel } from './KestaniProfilePanel'
import { KESTANI_ACHIEVEMENT_PLACEHOLDERS } from './kestaniGoals'
import './KestaniCareerPanels.css'

const { routes } = PRODUCTS.kestani29

/**
 * The invitation to play appears only if the statistics are known and hold no match, so that a
 * player whose figures are still unknown is not told that none were played.
 */
export function KestaniStatsPanel({ stats }: { stats: Career }) {
  // `null` means that there is no rate to show, and the tile then has a dash instead of a
  // percentage.
  const winRate = careerWinRate(stats)
  // Shows a dash while the statistics are unknown, because a 0 would look like a real result.
  const value = (count: number) => (stats.isKnown ? formatLocalCount(count) : '—')
  return (
    <KestaniProfilePanel section="stats" label="Lifetime stats" banner={{ text: 'Lifetime Stats', id: 'stats' }}>
      <StatTiles
        columns={3}
        testId="kestani29-profile-stats-grid"
        tiles={[
          {
            label: 'Matches won',
            value: value(stats.matchesWon),
            note: `of ${value(stats.matchesPlayed)} played`,
          },
          { label: 'Win rate', value: winRate === null ? '—' : `${winRate}%`, note: 'across all modes' },
          {
            label: 'Tricks won',
            value: value(stats.tricksWon),
            note: stats.includesOtherDevices ? 'on this device' : 'lifetime',
          },
        ]}
      />
      {stats.isKnown && stats.matchesPlayed === 0 && (
        <p className="v-note" data-testid="kestani29-profile-stats-empty">
          No matches played yet —{' '}
          <Link className="v-link" to={routes.lobby}>
            try Quick Play
          </Link>{' '}
          to start your career.
        </p>
      )}
    </KestaniProfilePanel>
  )
}

/**
 * The pill counts unlocked ids alone, whereas the wall receives the ids that `earnedTrophies`
 * returns from the statistics and the unlocked ids together. The two numbers therefore need not
 * agree.
 */
export function KestaniAchievementsPanel({ stats }: { stats: CareerStats }) {
  const { unlockedIds } = useTrophies('kestani29')
  // Counts only ids for which `findAchievement` finds an entry, so an unknown stored id does not
  // raise the number.
  const earnedCount = unlockedIds.filter(findAchievement).length
  // Shared by the link and the plain chip, so that the same test id finds the pill with or without
  // trophies.
  const pill = { 'data-testid': 'kestani29-profile-ach-coming-soon' }
  const star = <span aria-hidden="true">✦</span>
  return (
    <KestaniProfilePanel
      section="achievements"
      label="Achievements"
      banner={{ text: 'Achievements', id: 'achievements' }}
    >
      {earnedCount > 0 ? (
        <ButtonLink {...pill} size="small" to={routes.trophies}>
          {star} {earnedCount === 1 ? '1 trophy' : `${earnedCount} trophies`} unlocked · View cabinet {star}
        </ButtonLink>
      ) : (
        <Chip {...pill}>
          {star} No trophies won yet {star}
        </Chip>
      )}
      <TrophyWall
        tiles={KESTANI_ACHIEVEMENT_PLACEHOLDERS}
        earnedIds={earnedTrophies(stats, unlockedIds)}
        hidesDescriptions
        testId="kestani29-profile-ach-grid"
        tileTestId="kestani29-profile-ach"
      />
    </KestaniProfilePanel>
  )
}
