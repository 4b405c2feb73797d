import { type CSSProperties, useEffect, useState } from 'react'
import { Link } from 'react-router'
import {
  ACHIEVEMENT_TIMES,
  ACHIEVEMENTS,
  type AchievementTier,
  subscribeAchievementUnlocks,
  UNLOCKED_ACHIEVEMENTS,
} from '../../accounts/career/achievements'
import { DEFAULT_GAME } from '../../accounts/career/perGame'
import { ProgressBar } from '../../shell/controls/ProgressBar'
import { currentProduct } from '../../shell/product/product'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { TrophyCard } from '../trophies/TrophyCard'
import './TrophyCabinetPage.css'

const TIERS: readonly { tier: AchievementTier; title: string; subtitle: string }[] = [
  { tier: 'bronze', title: 'Bronze', subtitle: 'Onboarding milestones — every player earns these.' },
  { tier: 'silver', title: 'Silver', subtitle: 'Skill checkpoints — earned through tactical play.' },
  { tier: 'gold', title: 'Gold', subtitle: 'Mastery moments — rare and memorable.' },
  { tier: 'royal', title: 'Royal', subtitle: 'Long-tail legacy — a sign of true dedication.' },
]

const widthOf = (trophies: number): CSSProperties & Record<'--trophies', number> => ({ '--trophies': trophies })

/** Every achievement there is, and which of them the player has. */
export function TrophyCabinetPage() {
  const unlockedIds = useLocalRecord(UNLOCKED_ACHIEVEMENTS[DEFAULT_GAME])
  const times = useLocalRecord(ACHIEVEMENT_TIMES[DEFAULT_GAME])
  const [unlocksSeen, setUnlocksSeen] = useState(0)
  useEffect(() => subscribeAchievementUnlocks(() => setUnlocksSeen((count) => count + 1)), [])

  const total = ACHIEVEMENTS.length
  const unlocked = ACHIEVEMENTS.filter(({ id }) => unlockedIds.includes(id)).length
  const percent = Math.round((unlocked / total) * 100)
  const { lobby } = currentProduct().routes

  return (
    <div className="trophy-page t-premium-shell" data-testid="trophy-cabinet-page" data-tick={unlocksSeen}>
      <header className="trophy-bar">
        <Link className="trophy-mark" to={lobby}>
          VELMORA 304
        </Link>
        <Link className="trophy-back" to={lobby} data-testid="trophy-cabinet-back">
          ← Back to lobby
        </Link>
      </header>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: a cabinet that scrolls is looked through by keyboard, too */}
      <main tabIndex={0}>
        <div className="trophy-head">
          <div>
            <span className="trophy-eyebrow">Meta-progression</span>
            <h1>Trophy Cabinet</h1>
            <p>
              Every authored achievement, every milestone you've reached. New unlocks appear here the moment you earn
              them in play.
            </p>
          </div>
          <section className="trophy-completion" aria-label="Cabinet completion">
            <span>
              <strong data-testid="trophy-cabinet-count">
                {unlocked} · {total}
              </strong>{' '}
              unlocked
            </span>
            <ProgressBar className="trophy-progress" value={percent} />
            <span>{percent}% complete</span>
          </section>
        </div>
        <div className="trophy-tiers">
          {TIERS.map(({ tier, title, subtitle }) => {
            const trophies = ACHIEVEMENTS.filter((achievement) => achievement.tier === tier)
            if (trophies.length === 0) return null
            return (
              <section key={tier} className="trophy-tier" data-tier={tier} style={widthOf(trophies.length)}>
                <h2>{title}</h2>
                <p>{subtitle}</p>
                <ul>
                  {trophies.map((achievement) => (
                    <TrophyCard
                      key={achievement.id}
                      achievement={achievement}
                      unlocked={unlockedIds.includes(achievement.id)}
                      unlockedAtIso={times[achievement.id]}
                    />
                  ))}
                </ul>
              </section>
            )
          })}
        </div>
      </main>
    </div>
  )
}
