/*
 * Turns a `LevelProgress` into a card with a badge, the tier's name, a progress bar and a caption.
 * The thresholds and the percentage arrive ready-made in `progress`; only the size of the level is
 * calculated here.
 */
import { Panel } from '../../shell/controls/Panel'
import { ProgressBar } from '../../shell/controls/ProgressBar'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { type LevelProgress, levelLabel } from '../career/levels'
import { tierForLevel } from '../career/playerTiers'
import './ProfileLevelCard.css'

/** The player's level and the progress to the next one. */
export function ProfileLevelCard({ progress }: { progress: LevelProgress }) {
  const { level, currentLevelXp, nextLevelXp, xpInLevel, xpToNext, progressPercent } = progress
  // XP between the two thresholds, not the total needed: with thresholds of 1000 and 1500 it is
  // 500. The bar's label and the caption both use it, so a player with 250 XP in level 3 reads
  // "250 / 500 XP · 250 to Lv. 4".
  const levelXpText = formatLocalCount(nextLevelXp - currentLevelXp)
  return (
    <Panel className="level-card" data-testid="profile-level-card" data-level={level}>
      <div className="level-card-head">
        <span
          className="level-card-badge"
          role="img"
          data-testid="profile-level-badge"
          aria-label={`Profile Level ${level}`}
        >
          {levelLabel(level, 'full')}
        </span>
        <span data-testid="profile-level-title">{tierForLevel(level).name}</span>
      </div>
      <ProgressBar
        className="level-card-track"
        data-testid="profile-level-progress"
        value={progressPercent}
        label={`${xpInLevel} XP earned of ${levelXpText} toward next level`}
      />
      <div className="level-card-caption" data-testid="profile-level-progress-caption">
        {formatLocalCount(xpInLevel)} / {levelXpText} XP · {formatLocalCount(xpToNext)} to Lv. {level + 1}
      </div>
    </Panel>
  )
}
