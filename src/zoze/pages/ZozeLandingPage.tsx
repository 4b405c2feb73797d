/*
 * Renders the static entry page of the game: a hero section with links to a quick match and to the
 * lobby, followed by a list of feature cards. The page holds no state and loads nothing, as its
 * texts are constants in the code. The shared page shell supplies the title and the link back to
 * the other game's lobby, and the two link buttons lead onward.
 */
import { ButtonLink } from '../../shell/controls/Button'
import { Shamsa } from '../brand/Shamsa'
import { ZozePageShell } from '../brand/ZozePageShell'
import './ZozeLandingPage.css'

/**
 * The page shows the entries in this order and uses `title` as the React key, so titles must be
 * unique.
 */
const FEATURES = [
  {
    icon: '♠',
    title: 'Iranian Classic',
    line: '13 cards each · trump declared by the Hakem after seeing 5 cards · partnership across the table.',
  },
  {
    icon: '7',
    title: '7-Dast Match',
    line: 'First team to win 7 tricks takes the Dast. A Kot (sweep) counts double. First team to 7 Dasts wins the match.',
  },
  {
    icon: '♛',
    title: 'Premium Bots',
    line: 'Pro bots count trumps, spare a winning partner, and play the endgame deterministically.',
  },
]

/**
 * The view box runs from -200 to 200 on both axes, which puts the origin of the emblem's drawing
 * in the centre. Emblem and badges are hidden from screen readers, and the Persian word carries
 * its own language and direction.
 */
export function ZozeLandingPage() {
  return (
    <ZozePageShell title="Sarvel" backTo="/lobby" backLabel="Back to 304">
      <div data-testid="zoze-landing">
        <section className="zoze-hero">
          <div className="zoze-hero__emblem">
            <svg viewBox="-200 -200 400 400" aria-hidden="true">
              <Shamsa />
            </svg>
            <span className="zoze-badge" aria-hidden="true">
              S
            </span>
            <p className="zoze-hero__maker">Orvelle Games</p>
          </div>
          <div className="zoze-hero__words">
            <h2>
              Sarvel
              <span className="zoze-persian" lang="fa" dir="rtl">
                حکم
              </span>
            </h2>
            <p>
              The classic Iranian partnership trick-taking game. Four players, two teams, one Hakem who chooses the
              trump. First to seven Dasts takes the match.
            </p>
            <nav className="zoze-hero__ways">
              <ButtonLink tone="gold" to="/zoze/play" data-testid="zoze-cta-play">
                Quick Play
              </ButtonLink>
              <ButtonLink to="/zoze/lobby" data-testid="zoze-cta-lobby">
                Lobby
              </ButtonLink>
            </nav>
          </div>
        </section>
        <ul className="zoze-features">
          {FEATURES.map(({ icon, title, line }) => (
            <li key={title} className="v-card">
              <span className="zoze-badge" aria-hidden="true">
                {icon}
              </span>
              <div>
                <h3>{title}</h3>
                <p>{line}</p>
              </div>
            </li>
          ))}
        </ul>
        <p className="zoze-landing__maker">a Orvelle Games title · in development</p>
      </div>
    </ZozePageShell>
  )
}
