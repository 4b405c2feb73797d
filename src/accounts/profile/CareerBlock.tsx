import { Link } from 'react-router'
import { PRODUCTS, type ProductId } from '../../shell/product/product'
import { useTestId } from '../../shell/product/testIds'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { formatCount } from '../../shell/texts/numberTexts'
import { ACHIEVEMENT_TIMES, ACHIEVEMENTS, type Achievement, UNLOCKED_ACHIEVEMENTS } from '../career/achievements'
import { CAREER_STATS, careerWinRate } from '../career/careerStats'
import { DEFAULT_GAME } from '../career/perGame'
import { AchievementMedallion } from '../tiers/AchievementMedallion'
import './CareerBlock.css'

const shortDate = (date: Date) => date.toLocaleDateString(undefined, { month: 'short', day: 'numeric' })

const HANDS_NOTES: Readonly<Record<ProductId, string>> = {
  velmora304: '304 hands closed',
  kestani29: '29 hands closed',
}

/** The lifetime record of a game with the latest trophies; nothing for a player who has neither. */
export function CareerBlock({ gameId = DEFAULT_GAME }: { gameId?: ProductId }) {
  const id = useTestId()
  const stats = useLocalRecord(CAREER_STATS[gameId])
  const unlocked = useLocalRecord(UNLOCKED_ACHIEVEMENTS[gameId])
  const times = useLocalRecord(ACHIEVEMENT_TIMES[gameId])
  if (stats.handsPlayed === 0 && unlocked.length === 0) return null

  const winRate = careerWinRate(stats)
  const trophies = ACHIEVEMENTS.filter((achievement) => unlocked.includes(achievement.id))
    .map((achievement) => ({ achievement, unlockedAt: times[achievement.id] ?? '' }))
    .sort((a, b) => b.unlockedAt.localeCompare(a.unlockedAt))
    .slice(0, 3)

  return (
    <section className="career-block" data-testid={id('profile-career-and-trophies')}>
      <div className="career-block-eyebrow">Career</div>
      <h2>Lifetime Record</h2>
      <div className="career-block-grid">
        <CareerStatCell
          label="Matches won"
          value={formatCount(stats.matchesWon)}
          sub={`of ${formatCount(stats.matchesPlayed)} played`}
          highlight
        />
        <CareerStatCell label="Win rate" value={winRate === null ? '—' : `${winRate}%`} sub="across all modes" />
        <CareerStatCell label="Hands played" value={formatCount(stats.handsPlayed)} sub={HANDS_NOTES[gameId]} />
        <CareerStatCell label="Tricks won" value={formatCount(stats.tricksWon)} sub="lifetime" />
        <CareerStatCell label="Perfect bids" value={formatCount(stats.perfectBids)} sub="bid = points captured" />
        <CareerStatCell label="Royal Matches" value={formatCount(stats.royalMatches)} sub="J + Q same suit" />
      </div>
      <div className="career-block-trophies-head">
        <span className="career-block-eyebrow">Recent trophies</span>
        <Link to={PRODUCTS[gameId].routes.trophies} data-testid={id('profile-career-cabinet-link')}>
          View cabinet →
        </Link>
      </div>
      {trophies.length === 0 ? (
        <p className="career-block-none">No trophies yet — your first unlock will land here.</p>
      ) : (
        <ul className="career-block-trophies" data-testid={id('profile-career-trophies-strip')}>
          {trophies.map(({ achievement, unlockedAt }) => (
            <CareerTrophy key={achievement.id} achievement={achievement} unlockedAt={unlockedAt} />
          ))}
        </ul>
      )}
    </section>
  )
}

type CareerStatCellProps = { label: string; value: string; sub: string; highlight?: boolean }

function CareerStatCell({ label, value, sub, highlight }: CareerStatCellProps) {
  return (
    <div className="career-cell" data-highlight={highlight}>
      <span className="career-cell-label">{label}</span>
      <span className="career-cell-value">{value}</span>
      <span className="career-cell-sub">{sub}</span>
    </div>
  )
}

function CareerTrophy({ achievement, unlockedAt }: { achievement: Achievement; unlockedAt: string }) {
  const testId = useTestId()
  const { id, name, tier, glyph } = achievement
  const date = new Date(unlockedAt)
  return (
    <li className="career-trophy" data-testid={testId(`profile-career-trophy-${id}`)} data-tier={tier}>
      <AchievementMedallion id={`trophy-${id}`} tier={tier} glyph={glyph} />
      <span>
        <b>{name}</b>
        {!Number.isNaN(date.getTime()) && <small>{shortDate(date)}</small>}
      </span>
    </li>
  )
}
