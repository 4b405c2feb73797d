/*
 * Stacks the career totals, the match strip and a wall of trophies for the default game. The wall
 * is fed with trophy ids computed from the career and the stored unlocks, so it follows changes in
 * either source.
 */
import { HeroHead } from '../../shell/controls/HeroHead'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { UNLOCKED_ACHIEVEMENTS } from '../career/achievements'
import { DEFAULT_GAME } from '../career/recordPerGame'
import { useCareer } from '../career/useCareer'
import { MatchHistoryStrip } from '../tiers/MatchHistoryStrip'
import { CareerBlock } from './CareerBlock'
import { earnedTrophies, PROFILE_TROPHIES } from './profileTrophies'
import { TrophyWall } from './TrophyWall'
import './AchievementsSection.css'

/** The player's totals, latest matches and achievements. */
export function AchievementsSection() {
  const unlockedAchievements = useLocalRecord(UNLOCKED_ACHIEVEMENTS[DEFAULT_GAME])
  // Trophies can be earned from career numbers as well as from stored unlocks. The empty note
  // therefore needs both lists to be empty; testing the unlocks alone could show "No achievements
  // yet" under an earned trophy.
  const trophyIds = earnedTrophies(useCareer(), unlockedAchievements)

  return (
    <div className="achievements-section">
      <CareerBlock />
      <MatchHistoryStrip />
      <section>
        <HeroHead align="start" title={<span data-testid="pp-section-banner-achievements">Achievements</span>} />
        <TrophyWall
          tiles={PROFILE_TROPHIES}
          earnedIds={trophyIds}
          testId="profile-achievements-grid"
          tileTestId="profile-achievement"
        />
        {unlockedAchievements.length === 0 && trophyIds.length === 0 && (
          <p className="v-note trophy-note" data-testid="profile-achievements-empty">
            No achievements yet. They unlock as you play premium hands.
          </p>
        )}
      </section>
    </div>
  )
}
