/*
 * Renders the bar at the head of the landing page: a logo that scrolls to the hero, one tab for
 * each entry of KESTANI_LANDING_TABS, and a link to the lobby. Logo and tabs share scrollToScene,
 * so they work only while the scenes are on the same page.
 */
import { Bn } from '../../game29/brand/Bn'
import { ButtonLink } from '../../shell/controls/Button'
import { PRODUCTS } from '../../shell/product/product'
import { KESTANI_LANDING_TABS } from './kestaniLandingTabs'
import { scrollToScene } from './scrollToScene'
import '../../game29/brand/Kestani29Brand.css'
import './LandingNav.css'

/**
 * A new entry in the tab list shows up here without an edit, but it needs a section whose id is
 * `k29-scene-` and the id of the tab.
 */
export const LandingNav = () => (
  <nav className="k29-land-nav" aria-label="Kestani 29" data-testid="kestani29-landing-nav">
    <button
      type="button"
      className="k29-land-logo"
      aria-label="Kestani 29 — back to top"
      data-testid="kestani29-landing-logo"
      onClick={() => scrollToScene('hero')}
    >
      <Bn className="k29c-coin">কে</Bn>
      <b>KESTANI 29</b>
    </button>
    <div className="k29-land-tabs" role="menubar" aria-label="Sections">
      {KESTANI_LANDING_TABS.map(({ id, label }) => (
        <button
          key={id}
          type="button"
          role="menuitem"
          data-testid={`kestani29-landing-nav-tab-${id}`}
          onClick={() => scrollToScene(id)}
        >
          {label}
        </button>
      ))}
    </div>
    <ButtonLink to={PRODUCTS.kestani29.routes.lobby} tone="gold" size="small" data-testid="kestani29-landing-nav-cta">
      ▶ Play
    </ButtonLink>
  </nav>
)
