import { useLocalRecord } from '../../shell/storage/localRecord'
import { UNLOCKED_ACHIEVEMENTS } from '../career/achievements'
import { CAREER_STATS } from '../career/careerStats'
import { DEFAULT_GAME } from '../career/perGame'
import { MatchHistoryStrip } from '../tiers/MatchHistoryStrip'
import { CareerBlock } from './CareerBlock'
import { PROFILE_TROPHIES } from './profileTrophies'
import './AchievementsSection.css'

/** The lifetime record, the latest matches and the wall of goals. */
export function AchievementsSection() {
  const { handsPlayed, matchesWon } = useLocalRecord(CAREER_STATS[DEFAULT_GAME])
  const unlocked = useLocalRecord(UNLOCKED_ACHIEVEMENTS[DEFAULT_GAME])
  // The two goals that the records decide; nothing tells yet of the others.
  const reached = [...(handsPlayed > 0 ? ['first-hand'] : []), ...(matchesWon > 0 ? ['first-win'] : [])]

  return (
    <div className="achievements-section">
      <CareerBlock />
      <MatchHistoryStrip />
      <section>
        <h2 data-testid="pp-section-banner-achievements">Achievements</h2>
        <ul className="trophy-wall" data-testid="profile-achievements-grid">
          {PROFILE_TROPHIES.map(({ id, name, desc, glyph }) => (
            <li
              key={id}
              data-testid={`profile-achievement-${id}`}
              data-locked={!reached.includes(id)}
              aria-label={reached.includes(id) ? name : `${name} — locked`}
            >
              <i aria-hidden="true">{glyph}</i>
              <b>{name}</b>
              <small>{desc}</small>
            </li>
          ))}
        </ul>
        {unlocked.length === 0 && reached.length === 0 && (
          <p className="achievements-note" data-testid="profile-achievements-empty">
            No achievements yet. They unlock as you play premium hands. Each tile above lights up the first time you
            trigger its rule in a real or bot match.
          </p>
        )}
      </section>
    </div>
  )
}
