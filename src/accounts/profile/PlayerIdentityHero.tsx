/*
 * Condenses the player's standing in the default game into one card. Level and experience come
 * from the props, while statistics and unlocks are read from the career and local records. Until
 * the level is known, the card still needs colours and a glyph, so it borrows those of level 1 but
 * withholds the tier's name, id and tagline. Unknown figures appear as dashes, so that loading is
 * not mistaken for zero.
 */
import { Card, Chip } from '../../shell/controls/Card'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { Portrait } from '../../shell/controls/Portrait'
import { ProgressBar } from '../../shell/controls/ProgressBar'
import { useLocalRecord } from '../../shell/storage/localRecord'
import { formatCount } from '../../shell/texts/numberTexts'
import type { FrameColours } from '../avatar/avatarFrameTiers'
import { ACHIEVEMENT_TIMES, latestUnlockedAchievements, UNLOCKED_ACHIEVEMENTS } from '../career/achievements'
import { careerWinRate } from '../career/careerStats'
import { tierForLevel } from '../career/playerTiers'
import { DEFAULT_GAME } from '../career/recordPerGame'
import { useCareer } from '../career/useCareer'
import { tierColours } from '../tiers/tierColours'
import { firstLetter } from './firstLetter'
import './PlayerIdentityHero.css'
import '../tiers/metals.css'

type PlayerIdentityHeroProps = {
  displayName: string
  /** Null until the level is loaded. No tier is shown before that. */
  level: number | null
  /** Progress to the next level, from 0 to 1. */
  xpProgress01: number
  avatarUrl: string | null
  /** Colours of the equipped frame. */
  frame?: FrameColours | null
  /** Titles that the player has earned. */
  titles?: readonly string[]
  /**
   * Also the prefix for the ids of the inner elements, such as `player-identity-hero-name`. Two
   * cards on one page need different values.
   */
  testId?: string
}

/** Summary of the player: tier, name, level, statistics and the latest achievements. */
export function PlayerIdentityHero({
  displayName,
  level,
  xpProgress01,
  avatarUrl,
  frame,
  titles = [],
  testId = 'player-identity-hero',
}: PlayerIdentityHeroProps) {
  const stats = useCareer()
  // The result is unused on purpose. `latestUnlockedAchievements()` below is a plain call and not
  // a hook, so this subscription is what renders the card again when an unlock time changes.
  useLocalRecord(ACHIEVEMENT_TIMES[DEFAULT_GAME])
  // Separates two cases of an empty `latestUnlocks`: a player who has unlocked something is sent
  // to the cabinet, and one without unlocks is invited to earn a first trophy.
  const hasTrophies = useLocalRecord(UNLOCKED_ACHIEVEMENTS[DEFAULT_GAME]).length > 0
  const latestUnlocks = latestUnlockedAchievements()

  const isKnown = level !== null
  // A whole number of at least 1, whatever comes in: 7.9 becomes 7, 0 becomes 1, and null or an
  // infinite value becomes 1. The value is displayed only if `isKnown`.
  const wholeLevel = level !== null && Number.isFinite(level) ? Math.max(1, Math.floor(level)) : 1
  const tier = tierForLevel(wholeLevel)
  // `|| 0` catches NaN, which `Math.min` and `Math.max` would pass on. The fraction is limited
  // before it is scaled: 0.426 gives 43, 1.3 gives 100 and -0.2 gives 0.
  const percent = isKnown ? Math.round(Math.min(1, Math.max(0, xpProgress01 || 0)) * 100) : 0
  const winRate = careerWinRate(stats)
  // Pairs of label and text. The label is also the React key, so it must be unique within the
  // list. The second entry swaps its label together with its number. Tricks already counted here
  // are shown even before the career is known, while a count of 0 stays a dash until then.
  const statEntries = [
    ['Wins', stats.isKnown ? formatCount(stats.matchesWon) : '—'],
    // Tricks are counted on this device only, so they are hidden if the matches include other devices. "40 wins, 2
    // tricks" would be wrong.
    stats.includesOtherDevices
      ? ['Matches', formatCount(stats.matchesPlayed)]
      : ['Tricks', stats.isKnown || stats.tricksWon > 0 ? formatCount(stats.tricksWon) : '—'],
    ['Win Rate', winRate === null ? '—' : `${winRate}%`],
  ]

  return (
    <Card
      className="identity-hero"
      style={tierColours(tier)}
      data-testid={testId}
      data-tier={isKnown ? tier.id : undefined}
      aria-label={`Player identity: ${displayName}${isKnown ? `, ${tier.name}, level ${wholeLevel}` : ''}`}
    >
      <div className="identity-hero-ribbon" aria-hidden="true">
        <span>{tier.glyph}</span> {isKnown ? tier.name : 'Velmora 304'} <span>{tier.glyph}</span>
      </div>
      <div className="identity-hero-body">
        <Portrait
          photo={avatarUrl}
          letter={firstLetter(displayName)}
          photoTestId={`${testId}-avatar-photo`}
          style={
            frame ? { borderColor: frame.light, boxShadow: `0 0 0 3px ${frame.dark}, 0 0 16px ${frame.glow}` } : {}
          }
        />
        <div className="identity-hero-who">
          <div className="v-heading v-line identity-hero-name" data-testid={`${testId}-name`} translate="no">
            {displayName}
          </div>
          {isKnown && (
            <div className="identity-hero-tagline">
              {titles.map((title) => `♛ ${title}`).join(' · ') || tier.tagline}
            </div>
          )}
          <div className="identity-hero-progress">
            <Chip className="identity-hero-level">
              LEVEL <b data-testid={`${testId}-level`}>{isKnown ? wholeLevel : '—'}</b>
            </Chip>
            <ProgressBar className="identity-hero-track" label={`XP progress ${percent}%`} value={percent} />
          </div>
        </div>
        <dl className="identity-hero-stats" data-testid={`${testId}-stats`}>
          {statEntries.map(([label, value]) => (
            <div key={label}>
              <dt>{label}</dt>
              <dd className="v-heading">{value}</dd>
            </div>
          ))}
        </dl>
      </div>
      <div className="v-note identity-hero-trophies" data-testid={`${testId}-trophies`}>
        {latestUnlocks.length === 0 ? (
          hasTrophies ? (
            'Your trophies stand in the cabinet.'
          ) : (
            'Earn your first trophy on the Achievements page.'
          )
        ) : (
          <>
            <Eyebrow>Recent unlocks</Eyebrow>
            {latestUnlocks.map(({ id, name, glyph, tier }) => (
              <Chip key={id} className="metal identity-hero-chip" data-tier={tier} title={name}>
                <i aria-hidden="true">{glyph}</i> {name}
              </Chip>
            ))}
          </>
        )}
      </div>
    </Card>
  )
}
