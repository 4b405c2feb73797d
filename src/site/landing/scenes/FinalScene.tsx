/*
 * Draws the landing page section that asks the visitor to sit down, with a gold button to
 * `/signin`, and puts the footer links below it. The figures and the links come from two constant
 * arrays which the component maps to list items and to `Link` elements. It takes no props and
 * holds no state, so a new figure or link needs a change to the arrays and not to the markup.
 */
import { ButtonLink } from '../../../shell/controls/Button'
import { SocialFollowFooter } from '../../../shell/follow/SocialFollowFooter'
import { Link } from '../../../shell/history/Link'
import './Scene.css'
import './FinalScene.css'

/**
 * The figure is printed in bold before its word. The word is also the React key, so two entries
 * must not share one.
 */
const KEY_FACTS = [
  ['4', 'Players'],
  ['100%', 'Free'],
  ['0', 'Gambling'],
]

/**
 * `to` doubles as the React key and must be unique. `testId` gets a prefix, so `terms` becomes
 * `landing-footer-terms`. A dot follows each link but the last: six links, five dots.
 */
const LINKS = [
  { text: 'No-gambling policy', to: '/legal/no-gambling', testId: 'no-gambling' },
  { text: 'Privacy', to: '/legal/privacy', testId: 'privacy' },
  { text: 'Terms', to: '/legal/terms', testId: 'terms' },
  { text: 'Rules', to: '/rules', testId: 'rules' },
  { text: 'Support', to: '/support', testId: 'support' },
  { text: 'About', to: '/about', testId: 'about' },
]

export function FinalScene() {
  return (
    <section id="scene-cta" className="land-scene land-final" aria-labelledby="cta-scene-title">
      <h2 id="cta-scene-title">Your seat is open</h2>
      <p className="land-lead">
        Three computer players are waiting, or invite three friends. The bidding starts as soon as you sit down.
      </p>
      <ButtonLink to="/signin" tone="gold" className="v-sheen land-play is-large" data-testid="landing-play-free-cta">
        ▶ Take Your Seat
      </ButtonLink>
      <ul className="land-figures">
        {KEY_FACTS.map(([figure, text]) => (
          <li key={text}>
            <b className="v-heading">{figure}</b> {text}
          </li>
        ))}
      </ul>
      <p className="v-note" data-testid="public-safety-note">
        Virtual play only. No deposits, no withdrawals, no cash-out, no real-money prizes.
      </p>
      <SocialFollowFooter testId="landing-social-follow" />
      <nav className="land-footer" aria-label="Footer" data-testid="landing-footer-links">
        {LINKS.map(({ text, to, testId }, index) => (
          <span key={to}>
            <Link to={to} data-testid={`landing-footer-${testId}`}>
              {text}
            </Link>
            {index < LINKS.length - 1 && <i aria-hidden="true">·</i>}
          </span>
        ))}
      </nav>
    </section>
  )
}
