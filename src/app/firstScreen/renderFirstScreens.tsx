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

/** The landing page down to the fold. Its ticker tells the hour's news, which no build knows. */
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

/** The lobby without its player: what is theirs comes with the application, into room that is kept for it. */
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

/** The names by which tests find things are the page's own, which for a moment stands below. */
const drawn = (screen: ReactNode) => renderToStaticMarkup(screen).replace(/ data-testid="[^"]*"/g, '')

/** Runs when the page is built: what its HTML can show before the application is there. */
export const renderFirstScreens = () => ({
  [LANDING_SCREEN]: drawn(<LandingStart />),
  [LOBBY_SCREEN]: drawn(<LobbyStart />),
  [SPLASH_SCREEN]: drawn(<SplashPicture />),
})
