import type { ReactNode } from 'react'
import { renderToStaticMarkup } from 'react-dom/server'
import { StaticRouter } from 'react-router'
import { KestaniHero } from '../../app29/landing/KestaniHero'
import { LandingNav } from '../../app29/landing/LandingNav'
import { cardFaceDefs } from '../../cardart/faces/cardFaceDefs'
import { startOnboardingTracker } from '../../learn/onboarding/onboardingTracker'
import { WelcomeView } from '../../learn/onboarding/WelcomeView'
import { LobbyFrame } from '../../lobby/hub/LobbyFrame'
import { LobbyBrandBar } from '../../lobby/topBar/LobbyTopBar'
import { InvitationPanel } from '../../online/privateTable/InvitationPanel'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { LoadingState } from '../../shell/controls/states'
import { SplashPicture } from '../../shell/overlays/BootSplash'
import { CookieBanner } from '../../shell/overlays/CookieBanner'
import { RotateText } from '../../shell/overlays/OrientationGate'
import { LandingHeader } from '../../site/landing/LandingHeader'
import { HeroScene } from '../../site/landing/scenes/HeroScene'
import { RewardedAdCta } from '../../store/ads/RewardedAdCta'
import {
  COOKIE_BANNER,
  GAME_NAME_PLACEHOLDER,
  INVITATION_SCREEN,
  KESTANI_LANDING_SCREEN,
  KESTANI_SPLASH_SCREEN,
  LANDING_SCREEN,
  LOBBY_SCREEN,
  ROTATE_SCREEN,
  ROTATE_TO_TABLE_SCREEN,
  SPLASH_SCREEN,
  TABLE_CODE_PLACEHOLDER,
  WELCOME_SCREEN,
} from './screenNames'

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
      chest={
        <RewardedAdCta state={{ kind: 'native_only' }} onTrigger={ignore} mainLabel="" testId="lobby-daily-chest-cta" />
      }
      aside={<div className="lobby-aside" />}
    />
  </StaticRouter>
)

const KestaniLandingStart = () => (
  <StaticRouter location="/kestani29">
    <div className="land-page k29-land-page t-premium-shell">
      <div className="k29-land-lamp" />
      <LandingNav />
      <main>
        <KestaniHero />
      </main>
    </div>
  </StaticRouter>
)

/** The application adds the cards' colours to the page when it renders the first card. */
const CardColours = () => (
  <svg width="0" height="0" className="v-unseen">
    {/* biome-ignore lint/security/noDangerouslySetInnerHtml: the markup is part of the source code */}
    <defs dangerouslySetInnerHTML={{ __html: cardFaceDefs() }} />
  </svg>
)

const WelcomeStart = () => (
  <>
    <CardColours />
    <WelcomeView tracker={startOnboardingTracker(Date.now())} reducedMotion={false} onSkip={ignore} onBegin={ignore} />
  </>
)

const InvitationStart = () => (
  <StaticRouter location="/private-table">
    <PremiumPageShell title="You are invited" backLabel="Lobby">
      <InvitationPanel code={TABLE_CODE_PLACEHOLDER}>
        <LoadingState text="Taking your seat…" />
      </InvitationPanel>
    </PremiumPageShell>
  </StaticRouter>
)

const CookieBannerStart = () => (
  <StaticRouter location="/">
    <CookieBanner onOpenSettings={ignore} onAnswer={ignore} />
  </StaticRouter>
)

const RotateStart = ({ table }: { table?: string }) => (
  <div className="orientation-gate">
    <RotateText game={GAME_NAME_PLACEHOLDER} table={table} explainsBrowser={table !== undefined} />
  </div>
)

/**
 * Renders a screen to HTML. The real page is added before this one is removed, so test ids, which `controlId` needs, are
 * in another attribute, and the ids of gradients and patterns differ from those of the real page. Once WebKit has removed
 * one of two gradients with the same id, it paints nothing in shapes that refer to the other one.
 */
function renderScreen(screen: ReactNode): string {
  const markup = renderToStaticMarkup(screen).replaceAll(' data-testid="', ' data-control="')
  const paints = markup.matchAll(/<(?:\w+Gradient|pattern|filter|mask|clipPath) [^>]*?id="([^"]+)/g)
  const paintIds = new Set(Array.from(paints, ([, id]) => id))
  return markup.replace(/(?<= id="|url\(#)[^")]+/g, (id) => (paintIds.has(id) ? `first-${id}` : id))
}

/** Called by the build. Returns the HTML that is visible before the application is loaded. */
export const renderFirstScreens = () => ({
  [LANDING_SCREEN]: renderScreen(<LandingStart />),
  [LOBBY_SCREEN]: renderScreen(<LobbyStart />),
  [SPLASH_SCREEN]: renderScreen(<SplashPicture />),
  [KESTANI_SPLASH_SCREEN]: renderScreen(<SplashPicture kestani />),
  [COOKIE_BANNER]: renderScreen(<CookieBannerStart />),
  [KESTANI_LANDING_SCREEN]: renderScreen(<KestaniLandingStart />),
  [WELCOME_SCREEN]: renderScreen(<WelcomeStart />),
  [INVITATION_SCREEN]: renderScreen(<InvitationStart />),
  [ROTATE_SCREEN]: renderScreen(<RotateStart />),
  [ROTATE_TO_TABLE_SCREEN]: renderScreen(<RotateStart table={TABLE_CODE_PLACEHOLDER} />),
})
