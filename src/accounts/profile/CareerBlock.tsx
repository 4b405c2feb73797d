/*
 * Shows one game's lifetime figures as tiles and, below them, up to three of the latest unlocked
 * achievements. Career numbers, unlocked ids and unlock times come from separate sources, all
 * selected by the same game id, and are joined here by achievement id. An achievement without a
 * recorded time still counts as unlocked, but it sorts last and shows no date.
 */
import { Card } from '../../shell/controls/Card'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { HeroHead } from '../../shell/controls/HeroHead'
import { Link } from '../../shell/history/Link'
import { PRODUCTS, type ProductId } from '../../shell/product/product'
import { useTestId } from '../../shell/product/testIds'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { shortDay } from '../../shell/texts/dayTexts'
import { formatCount } from '../../shell/texts/numberTexts'
import { ACHIEVEMENT_TIMES, ACHIEVEMENTS, type Achievement, UNLOCKED_ACHIEVEMENTS } from '../career/achievements'
import { careerWinRate } from '../career/careerStats'
import { DEFAULT_GAME } from '../career/recordPerGame'
import { useCareer } from '../career/useCareer'
import { AchievementMedallion } from '../tiers/AchievementMedallion'
import { StatTiles } from './StatTiles'
import './CareerBlock.css'

const HANDS_NOTES: Readonly<Record<ProductId, string>> = {
  velmora304: '304 hands closed',
  kestani29: '29 hands closed',
}

/**
 * The player's totals in one game and the latest achievements. Hidden if the player has neither completed a hand nor
 * unlocked an achievement.
 */
export function CareerBlock({ gameId = DEFAULT_GAME }: { gameId?: ProductId }) {
  const id = useTestId()
  const stats = useCareer(gameId)
  const unlockedAchievements = useLocalRecord(UNLOCKED_ACHIEVEMENTS[gameId])
  const unlockTimes = useLocalRecord(ACHIEVEMENT_TIMES[gameId])
  // This return must stay below the hooks above, because React needs the same hooks in each
  // render. Unlocks alone keep the block visible, so a player with no hands but one achievement
  // still sees it.
  if (stats.handsPlayed === 0 && unlockedAchievements.length === 0) return null

  // Null means that there is no rate to show, and the tile then has a dash. A rate of 0 is still
  // shown as "0%".
  const winRate = careerWinRate(stats)
  // Replaces the usual notes of tricks, perfect bids and Royal Matches when the totals include
  // other devices, because the figures in those three tiles then cover this device alone.
  const deviceNote = stats.includesOtherDevices ? 'on this device' : null
  // `filter` returns a new array, so the sort does not reorder the shared `ACHIEVEMENTS`. Times
  // are compared as text in descending order, and a missing time becomes an empty string, which
  // sorts last. With four unlocks, one of them without a time, the three timed ones are shown.
  const trophies = ACHIEVEMENTS.filter((achievement) => unlockedAchievements.includes(achievement.id))
    .map((achievement) => ({ achievement, unlockedAt: unlockTimes[achievement.id] ?? '' }))
    .sort((a, b) => b.unlockedAt.localeCompare(a.unlockedAt))
    .slice(0, 3)

  return (
    <section className="career-block" data-testid={id('profile-career-and-trophies')}>
      <HeroHead align="start" eyebrow="Career" title="Lifetime Record" />
      <StatTiles
        tiles={[
          {
            label: 'Matches won',
            value: formatCount(stats.matchesWon),
            note: `of ${formatCount(stats.matchesPlayed)} played`,
            isHighlighted: true,
          },
          { label: 'Win rate', value: winRate === null ? '—' : `${winRate}%`, note: 'across all modes' },
          { label: 'Hands played', value: formatCount(stats.handsPlayed), note: HANDS_NOTES[gameId] },
          { label: 'Tricks won', value: formatCount(stats.tricksWon), note: deviceNote ?? 'lifetime' },
          { label: 'Perfect bids', value: formatCount(stats.perfectBids), note: deviceNote ?? 'bid = points captured' },
          { label: 'Royal Matches', value: formatCount(stats.royalMatches), note: deviceNote ?? 'J + Q same suit' },
        ]}
      />
      <div className="career-block-trophies-head">
        <Eyebrow>Recent trophies</Eyebrow>
        <Link className="v-link" to={PRODUCTS[gameId].routes.trophies} data-testid={id('profile-career-cabinet-link')}>
          View cabinet →
        </Link>
      </div>
      {trophies.length === 0 ? (
        <p className="v-note">No trophies yet — your first unlock will land here.</p>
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

function CareerTrophy({ achievement, unlockedAt }: { achievement: Achievement; unlockedAt: string }) {
  // Named differently from the `id` function in `CareerBlock` because `id` is the achievement's
  // own id here.
  const testId = useTestId()
  const { id, name, tier, glyph } = achievement
  // An empty or unreadable time gives an invalid date whose `getTime()` is NaN. The check below
  // then omits the day instead of showing a broken one.
  const date = new Date(unlockedAt)
  return (
    <Card as="li" className="career-trophy" data-testid={testId(`profile-career-trophy-${id}`)} data-tier={tier}>
      <AchievementMedallion id={`trophy-${id}`} tier={tier} glyph={glyph} />
      <span>
        <b>{name}</b>
        {!Number.isNaN(date.getTime()) && <small>{shortDay(date)}</small>}
      </span>
    </Card>
  )
}
