import { renderToStaticMarkup } from 'react-dom/server'
import { StaticRouter } from 'react-router'
import { SplashPicture } from '../../shell/overlays/BootSplash'
import { LandingHeader } from '../../site/landing/LandingHeader'
import { HeroScene } from '../../site/landing/scenes/HeroScene'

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

/** Runs when the page is built: what its HTML can show before the application is there. */
export const renderFirstScreens = () => ({
  landing: renderToStaticMarkup(<LandingStart />),
  splash: renderToStaticMarkup(<SplashPicture />),
})
