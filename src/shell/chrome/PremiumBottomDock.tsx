/*
 * Builds the bottom navigation: four labelled links around a larger play link. The targets come
 * from the current product, and the `routes` prop can replace single ones. The daily and missions
 * links are matched against the URL as well as `activeRoute`, while the play, friends and profile
 * links depend on `activeRoute` alone. The result becomes attributes on the link, for styling and
 * for screen readers.
 */
import { type ComponentType, memo } from 'react'
import { useLocation } from 'react-router'
import { Link } from '../history/Link'
import { currentProduct, dockRoutesOf } from '../product/product'
import { DockDailyIcon, DockFriendsIcon, DockMissionsIcon, DockProfileIcon, PlayGlyph } from './DockGlyphs'
import './PremiumBottomDock.css'

export type DockRoutes = ReturnType<typeof dockRoutesOf>

type PremiumBottomDockProps = {
  /** Route whose dock link is highlighted, in addition to the link of the current URL. */
  activeRoute?: string
  testId?: string
  /**
   * Pass a stable object, because a new one on each parent render defeats `memo`. Leave a key out
   * to keep its default, since a key set to `undefined` would replace it.
   */
  routes?: Partial<DockRoutes>
}

/**
 * A page below a route counts, too: `/friends/invite` highlights `/friends`. The root route needs
 * an exact match, because every path starts with a slash.
 */
const isActiveRoute = (route: string, activeRoute: string | undefined): boolean =>
  activeRoute === route || (!!activeRoute && route !== '/' && activeRoute.startsWith(route))

/** Bottom navigation of the main pages, with the play button in the centre. Its height is `--dock-height`. */
export const PremiumBottomDock = memo(function PremiumBottomDock(props: PremiumBottomDockProps) {
  const { activeRoute, testId = 'premium-bottom-dock', routes } = props
  const { pathname, search } = useLocation()
  const linkTargets = { ...dockRoutesOf(currentProduct()), ...routes }
  /**
   * Returns whether a dock link leads to the current page. Two of the links differ only in the `focus` parameter, so
   * this parameter is compared, too.
   */
  const isOpen = (route: string) => {
    const { path, focus } = parseRoute(route)
    const isOnPage = pathname === path || isActiveRoute(path, activeRoute)
    // Without the parameter both sides are null, so a route that has no `focus` is open only while
    // the URL has none either. This check also applies when `activeRoute` has matched.
    return isOnPage && new URLSearchParams(search).get('focus') === focus
  }

  // Called as a function, not used as a component. A component defined here would have a new type
  // on each render, and React would mount its links again.
  const renderLink = (
    suffix: string,
    label: string,
    Glyph: ComponentType,
    route: string,
    active: boolean,
    name = label,
  ) => (
    <Link
      className="premium-dock-btn"
      to={route}
      aria-label={name}
      data-testid={`${testId}-${suffix}`}
      {...activeLinkAttributes(active)}
    >
      <span className="premium-dock-icon" aria-hidden="true">
        <Glyph />
      </span>
      <span className="premium-dock-lbl">{label}</span>
    </Link>
  )

  return (
    <nav className="premium-dock-root" data-testid={testId} aria-label="Premium bottom action dock">
      <div className="premium-dock-bar">
        {renderLink('daily', 'Daily', DockDailyIcon, linkTargets.daily, isOpen(linkTargets.daily), 'Daily rewards')}
        {renderLink('missions', 'Missions', DockMissionsIcon, linkTargets.missions, isOpen(linkTargets.missions))}
        <div className="premium-dock-play-cell">
          <Link
            className="premium-dock-play"
            to={linkTargets.play}
            aria-label="Play Now"
            data-testid={`${testId}-play-now`}
            {...activeLinkAttributes(isActiveRoute(linkTargets.play, activeRoute))}
          >
            <span className="premium-dock-play-medallion" aria-hidden="true">
              <PlayGlyph />
            </span>
            <span className="premium-dock-play-lbl">Play Now</span>
          </Link>
        </div>
        {renderLink(
          'friends',
          'Friends',
          DockFriendsIcon,
          linkTargets.friends,
          isActiveRoute(linkTargets.friends, activeRoute),
        )}
        {renderLink(
          'profile',
          'Profile',
          DockProfileIcon,
          linkTargets.profile,
          isActiveRoute(linkTargets.profile, activeRoute),
        )}
      </div>
    </nav>
  )
})

/**
 * `/a?focus=b` gives path `/a` and focus `b`. Without a question mark, `query` is undefined and
 * the focus is null.
 */
function parseRoute(route: string) {
  const [path = '', query] = route.split('?')
  return { path, focus: new URLSearchParams(query).get('focus') }
}

/**
 * An inactive link gets neither attribute, rather than attributes with the value false.
 */
const activeLinkAttributes = (active: boolean) =>
  active ? ({ 'data-active': 'true', 'aria-current': 'page' } as const) : {}
