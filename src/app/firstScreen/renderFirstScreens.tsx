import type { ReactNode } from 'react'
import { renderToStaticMarkup } from 'react-dom/server'
import { StaticRouter } from 'react-router'
import { LobbyFrame } from '../../lobby/hub/LobbyFrame'
import { LobbyBrandBar } from '../../lobby/topBar/LobbyTopBar'
import { SplashPicture } from '../../shell/overlays/BootSplash'
import { LandingHeader } from '../../site/landing/LandingHeader'
import { HeroScene } from '../../site/landing/scenes/HeroScene'
import { RewardedAdCta } from '../../store/ads/RewardedAdCta'
import { LANDING_SCREEN, LOBBY_SCREEN, SPLASH_SCREEN } from './screenNames'

const ignore = () => {}

/**
 * The landing page down to the lower edge of the screen. The ticker is empty, because its content depends on the
 * current time.
 */
const LandingStart = () => (
  <StaticRouter location="/">
    <div className="land-page t-premium-shell">
      <LandingHeader activeIndex={0} isDrawerOpen={false} onToggleDrawer={ignore} />
      <div className="lobby-ticker" />
      <main className="land-scenes">
        <HeroScene />
      </main>
    </div>
  </StaticRouter>
)

/** The lobby without player data. Its layout reserves the space that the application fills later. */
const LobbyStart = () => (
  <StaticRouter location="/lobby">
    <LobbyFrame
      topBar={<LobbyBrandBar />}
      onChoose={ignore}
      chest={<RewardedAdCta state={{ kind: 'native_only' }} onTrigger={ignore} mainLabel="" />}
      aside={<div className="lobby-aside" />}
    />
  </StaticRouter>
)

/**
 * Renders a screen to HTML without test ids. The real page has the same test ids, and both exist at the same time for a
 * moment.
 */
const renderScreen = (screen: ReactNode) => renderToStaticMarkup(screen).replace(/ data-testid="[^"]*"/g, '')

/** Called by the build. Returns the HTML that is visible before the application is loaded. */
export const renderFirstScreens = () => ({
  [LANDING_SCREEN]: renderScreen(<LandingStart />),
  [LOBBY_SCREEN]: renderScreen(<LobbyStart />),
  [SPLASH_SCREEN]: renderScreen(<SplashPicture />),
})
