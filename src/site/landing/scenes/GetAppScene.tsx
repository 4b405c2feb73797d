/*
 * Offers the game on three platforms as tiles of equal layout, followed by a store badge and a QR
 * code. `GetAppScene` chooses the outer element of each tile by what it does, and `TileContent`
 * fills it with the same order of badge, logo, platform, label and text. The Android tile and the
 * store badge share one package address, so both lead to the same file.
 */
import type { ReactNode } from 'react'
import { Chip } from '../../../shell/controls/Card'
import { Link } from '../../../shell/history/Link'
import { GetAppQr } from '../getapp/GetAppQr'
import { GooglePlayBadge } from '../getapp/GooglePlayBadge'
import { AndroidIcon, BrowserIcon, IosIcon } from './platformIcons'
import { Scene } from './Scene'
import './CardGrid.css'
import './GetAppScene.css'

/** The Android package exists only on some servers. Other servers respond with their 404 page. */
const ANDROID_PACKAGE = '/velmora304-v1.3.0.apk'

/**
 * `isSoon` affects the tone of the badge and nothing else. The wording of the badge and the dimmed
 * class of the tile are set separately by the caller, so a platform that goes live needs all three
 * changed.
 */
type TileCopy = { isSoon?: boolean; logo: ReactNode; platform: string; label: string; badge: string; text: string }

function TileContent({ isSoon, logo, platform, label, badge, text }: TileCopy) {
  // A fragment, so that the parts become direct children of the link or the group around them and
  // take part in its layout. A tile without `isSoon` gets the tone `good`, as Android and Browser
  // do; iOS gets `gold`.
  return (
    <>
      <Chip className="land-app-badge" tone={isSoon ? 'gold' : 'good'}>
        {badge}
      </Chip>
      {logo}
      <small className="v-note">{platform}</small>
      <b className="v-heading">{label}</b>
      <span>{text}</span>
    </>
  )
}

export function GetAppScene() {
  // The Android tile is a plain anchor because it points to a file to download, not to a page of
  // the app; the browser tile leads to `/signin` and uses `Link`. The iOS tile has no target, so
  // it is a `div`, and `role="group"` gives its `aria-label` a role to name. On the two links the
  // `aria-label` replaces the tile's texts as the accessible name, so it must say by itself what
  // the link does.
  return (
    <Scene
      id="getapp"
      eyebrow="Play anywhere · sign-in syncs across devices"
      title="Get Velmora 304"
      lead="Any modern browser plays now. The Android build is in its closed test, and iOS comes next."
    >
      <div className="land-grid land-apps" data-columns={3}>
        <a
          className="v-card v-panel land-card"
          data-lifts
          data-featured
          href={ANDROID_PACKAGE}
          aria-label="Download Velmora 304 for Android"
          data-testid="getapp-android"
        >
          <TileContent
            logo={<AndroidIcon />}
            platform="Android"
            label="Download APK"
            badge="Closed test"
            text="A signed build of about 30 MB, locked to landscape, for those who test with us."
          />
        </a>
        <Link
          className="v-card v-panel land-card"
          data-lifts
          to="/signin"
          aria-label="Play Velmora 304 in your browser"
          data-testid="getapp-web"
        >
          <TileContent
            logo={<BrowserIcon />}
            platform="Browser"
            label="Play in Web"
            badge="Live today"
            text="Sign in once: profile, coins, friends and rank follow you to every device."
          />
        </Link>
        <div
          className="v-card v-panel land-card is-soon"
          role="group"
          aria-label="Velmora 304 for iOS coming soon"
          data-testid="getapp-ios"
        >
          <TileContent
            isSoon
            logo={<IosIcon />}
            platform="iOS"
            label="Coming Soon"
            badge="Soon"
            text="The iOS build follows once the Android closed test ends."
          />
        </div>
      </div>
      <div className="land-handoff" data-testid="getapp-handoff">
        <div>
          <GooglePlayBadge href={ANDROID_PACKAGE} variant="dark" width={200} testId="landing-google-play-badge" />
          <p className="v-note">In closed testing, not yet in the store</p>
        </div>
        <GetAppQr testId="landing-getapp-qr" />
      </div>
      <p className="v-note">
        No gambling: no deposits, no withdrawals, no real-money prizes, ever. “Velmora Coins” are an in-game soft
        currency that the game adds when you play. A lost match takes none away, and they have no cash value.
      </p>
    </Scene>
  )
}
