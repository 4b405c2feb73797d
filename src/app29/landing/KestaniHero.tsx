/*
 * Renders the opening scene of the landing page: the plaque, the headline, a short account of the
 * game and two ways to go on. One button leaves for the lobby, the other stays on the page and
 * scrolls to the scene with the rules. Routes and tagline come from the product entry, while the
 * remaining words are written in the markup.
 */
import { Bn } from '../../game29/brand/Bn'
import { Kestani29Plaque } from '../../game29/brand/Kestani29Plaque'
import { Button, ButtonLink } from '../../shell/controls/Button'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { PRODUCTS } from '../../shell/product/product'
import { scrollToScene } from './scrollToScene'
import '../frame/kestaniPage.css'
import './KestaniHero.css'

const { routes, tagline } = PRODUCTS.kestani29

/**
 * The id has to stay `k29-scene-hero`, because the logo and the Welcome tab of LandingNav scroll
 * to it. Playing is a ButtonLink, since it changes the route; the rules are a plain Button, since
 * their target is on the same page. The explicit space before the bold 29 is needed because JSX
 * drops a line break together with its indentation.
 */
export const KestaniHero = () => (
  <section
    id="k29-scene-hero"
    className="k29-land-hero"
    aria-labelledby="k29-scene-hero-title"
    data-testid="kestani29-scene-hero"
  >
    <div className="k29-alpona k29-land-emblem">
      <Kestani29Plaque maxWidth={360} />
    </div>
    <div className="k29-land-hero-words">
      <Eyebrow>{tagline} · Early v1</Eyebrow>
      <h1 id="k29-scene-hero-title">
        Race To <span className="v-polished">29</span>
      </h1>
      <Bn as="p" className="k29-land-hero-bengali">
        কেস্তানি ২৯ — পরিবারের সেই পুরোনো খেলা
      </Bn>
      <p className="k29-land-hero-lead">
        Four players, two partnerships, and one hidden trump, chosen by the highest bidder. Eight tricks to capture{' '}
        <b>29</b>: 28 from the cards, and one for the last trick.
      </p>
      <p className="k29-land-hero-more">
        32 cards, 7 through Ace · three bot tiers · private tables to come · pure skill, no gambling
      </p>
      <div className="v-ways k29-land-ways">
        <ButtonLink
          to={routes.lobby}
          tone="gold"
          className="v-sheen land-play"
          data-lifts
          data-testid="kestani29-landing-hero-cta-play"
        >
          ▶ Play Free Now
        </ButtonLink>
        <Button data-lifts data-testid="kestani29-landing-hero-cta-rules" onClick={() => scrollToScene('how')}>
          How to play →
        </Button>
      </div>
      <ul className="v-ways" aria-label="What you'll find inside" data-testid="kestani29-landing-hero-trust">
        <li className="v-chip">Pure skill</li>
        <li className="v-chip">
          Private tables <small>soon</small>
        </li>
        <li className="v-chip">No gambling</li>
      </ul>
    </div>
  </section>
)
