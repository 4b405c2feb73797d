import { Link } from 'react-router'
import { ACHIEVEMENTS, type AchievementTier } from '../../accounts/career/achievements'
import { AchievementMedallion } from '../../accounts/tiers/AchievementMedallion'
import { currentProduct } from '../../shell/product/product'
import { TrophyCabinet } from '../trophies/TrophyCabinet'
import { useTrophies } from '../trophies/useTrophies'
import './TrophyCabinetPage.css'

const TIERS: readonly { id: AchievementTier; title: string; note: string }[] = [
  { id: 'bronze', title: 'Bronze', note: 'Onboarding milestones — every player earns these.' },
  { id: 'silver', title: 'Silver', note: 'Skill checkpoints — earned through tactical play.' },
  { id: 'gold', title: 'Gold', note: 'Mastery moments — rare and memorable.' },
  { id: 'royal', title: 'Royal', note: 'Long-tail legacy — a sign of true dedication.' },
]

/** The day of an unlocking; nothing when it is not known. */
function formatTrophyDate(iso: string | undefined): string {
  const date = new Date(iso ?? '')
  if (Number.isNaN(date.getTime())) return ''
  return date.toLocaleDateString(undefined, { year: 'numeric', month: 'short', day: 'numeric' })
}

/** Every achievement there is, and which of them the player has. */
export function TrophyCabinetPage() {
  const { id: gameId, name: productName, routes } = currentProduct()
  const { unlockedIds, times, unlocksSeen } = useTrophies(gameId)
  const total = ACHIEVEMENTS.length
  const earned = ACHIEVEMENTS.filter(({ id }) => unlockedIds.includes(id)).length
  const shelves = TIERS.map((tier) => ({
    ...tier,
    trophies: ACHIEVEMENTS.filter((achievement) => achievement.tier === tier.id).map(
      ({ id, name, description, tier, glyph }) => {
        const unlocked = unlockedIds.includes(id)
        return {
          id,
          name,
          text: description,
          tier,
          unlocked,
          standing: unlocked ? `Unlocked ${formatTrophyDate(times[id]) || 'earlier'}` : 'Locked',
          medallion: <AchievementMedallion id={`cabinet-${id}`} tier={tier} glyph={glyph} locked={!unlocked} />,
        }
      },
    ),
  }))

  return (
    <div className="trophy-page t-premium-shell" data-testid="trophy-cabinet-page" data-tick={unlocksSeen}>
      <header className="trophy-bar">
        <Link className="trophy-mark" to={routes.lobby}>
          {productName.toUpperCase()}
        </Link>
        <Link className="trophy-back" to={routes.lobby} data-testid="trophy-cabinet-back">
          ← Back to lobby
        </Link>
      </header>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: a cabinet that scrolls is looked through by keyboard, too */}
      <main tabIndex={0}>
        <TrophyCabinet
          head={
            <>
              <span className="trophy-eyebrow">Meta-progression</span>
              <h1>Trophy Cabinet</h1>
              <p>
                Every authored achievement, every milestone you've reached. New unlocks appear here the moment you earn
                them in play.
              </p>
            </>
          }
          earned={earned}
          total={total}
          count={{ text: `${earned} · ${total}`, what: 'unlocked', testId: 'trophy-cabinet-count' }}
          shelves={shelves}
        />
      </main>
    </div>
  )
}
