/*
 * Renders the end of the landing page: a last call to play or to sign in, and a footer with the
 * legal links. Both parts take their targets from the routes of the kestani29 product, read once
 * when the module loads. They have neither props nor state.
 */
import { Bn } from '../../game29/brand/Bn'
import { Kestani29Coin29 } from '../../game29/brand/Kestani29Brand'
import { ButtonLink } from '../../shell/controls/Button'
import { Link } from '../../shell/history/Link'
import { RETURNS_ON_BACK } from '../../shell/history/returnsOnBack'
import { PRODUCTS } from '../../shell/product/product'
import '../frame/kestaniPage.css'
import './KestaniEnding.css'

const { routes } = PRODUCTS.kestani29

/**
 * This scene does not use KestaniScene, so its ids are written out by hand. scrollToScene('cta')
 * looks for exactly `k29-scene-cta`; with another id here, the Play tab would find no section.
 */
export const FinalScene = () => (
  <section
    id="k29-scene-cta"
    className="k29-alpona k29-land-final"
    aria-labelledby="k29-scene-cta-title"
    data-testid="kestani29-scene-cta"
  >
    <Kestani29Coin29 />
    <h2 id="k29-scene-cta-title">Take your seat at the court</h2>
    <Bn as="p">দরবারে আসন নাও</Bn>
    <p>Pick a tier, take a hand and race to 29. Guests need no account; sign in, and your matches are kept for you.</p>
    <div className="v-ways k29-land-ways">
      <ButtonLink
        to={routes.lobby}
        tone="gold"
        className="v-sheen land-play"
        data-lifts
        data-testid="kestani29-landing-final-cta-play"
      >
        ▶ Play Free Now
      </ButtonLink>
      <ButtonLink to={routes.signIn} data-lifts data-testid="kestani29-landing-final-cta-signin">
        Sign in →
      </ButtonLink>
    </div>
  </section>
)

/**
 * The route doubles as the React key in LandingFooter, so no two entries may share one.
 */
const LEGAL_LINKS = [
  { text: 'Privacy', to: routes.privacy },
  { text: 'Terms', to: routes.terms },
  { text: 'No-Gambling Policy', to: routes.noGambling },
]

/**
 * The legal links carry RETURNS_ON_BACK as their navigation state, unlike the buttons of
 * FinalScene. A link added to LEGAL_LINKS gets it as well.
 */
export const LandingFooter = () => (
  <footer className="k29-land-footer" data-testid="kestani29-landing-footer">
    <p>Pure skill · No real money · No staking · No cash-out</p>
    <nav aria-label="Legal">
      {LEGAL_LINKS.map(({ text, to }) => (
        <Link key={to} className="v-link" to={to} state={RETURNS_ON_BACK}>
          {text}
        </Link>
      ))}
    </nav>
    <small className="v-eyebrow">a Orvelle Games title · Kestani 29 v1</small>
  </footer>
)
