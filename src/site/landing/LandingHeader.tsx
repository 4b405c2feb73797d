/*
 * Draws the fixed set of controls at the head of the landing page: a logo that scrolls to the top
 * section, tabs for some sections and a button for the menu. It keeps no state; the parent passes
 * in the active section and whether the menu is open.
 */
import { Velmora304RoyalLogo } from '../../shell/chrome/Velmora304RoyalLogo'
import { LANDING_NAV_TAB_IDS, LANDING_SCENES, scrollToLandingScene } from './landingScenes'
import './LandingHeader.css'

/**
 * `activeIndex` counts through all of LANDING_SCENES, not just the tabs, so no tab is marked at 5,
 * the Friends section.
 */
type LandingHeaderProps = { activeIndex: number; isDrawerOpen: boolean; onToggleDrawer: () => void }

export function LandingHeader({ activeIndex, isDrawerOpen, onToggleDrawer }: LandingHeaderProps) {
  // Sections without a tab are skipped inside `map` and not filtered out beforehand, because
  // `index` must stay the position in the full list: "how" is 3 there but would be 1 among the
  // tabs. The tabs therefore follow the order of LANDING_SCENES.
  return (
    <nav className="land-header" aria-label="Velmora 304">
      <button
        type="button"
        className="land-logo"
        aria-label="Velmora 304 — back to top"
        data-testid="landing-royal-logo"
        onClick={() => scrollToLandingScene(0)}
      >
        <Velmora304RoyalLogo variant="wordmark" size={44} />
      </button>
      <div className="land-tabs" role="menubar" aria-label="Sections">
        {LANDING_SCENES.map(
          ({ id, label }, index) =>
            LANDING_NAV_TAB_IDS.includes(id) && (
              <button
                key={id}
                type="button"
                role="menuitem"
                className={index === activeIndex ? 'active' : undefined}
                data-testid={`landing-nav-tab-${id}`}
                onClick={() => scrollToLandingScene(index)}
              >
                {label}
              </button>
            ),
        )}
      </div>
      <button
        type="button"
        className="land-menu"
        aria-label={isDrawerOpen ? 'Close menu' : 'Open menu'}
        aria-expanded={isDrawerOpen}
        aria-controls="landing-nav-drawer"
        data-testid="landing-nav-hamburger"
        onClick={onToggleDrawer}
      >
        <i />
        <i />
        <i />
      </button>
    </nav>
  )
}
