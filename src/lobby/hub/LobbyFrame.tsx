/*
 * Puts the lobby page together from parts that the caller passes in and from parts that need no
 * player data: the mode tiles, the chest panel, the shortcuts and the bottom dock. A click on a
 * tile travels from `ModeTile` through `onChoose` to the caller with the id of the mode, so this
 * layout does not decide what opens.
 */
import type { ReactNode } from 'react'
import { PremiumBottomDock } from '../../shell/chrome/PremiumBottomDock'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { currentProduct } from '../../shell/product/product'
import { useLocale } from '../../shell/strings/useLocale'
import { ChestStrip } from './ChestStrip'
import { ModeTile } from './ModeTile'
import { LOBBY_MODES, type LobbyMode } from './modes'
import { ShortcutDock } from './ShortcutDock'
import './LobbyFrame.css'

type LobbyFrameProps = {
  topBar: ReactNode
  /**
   * Goes straight to the memoized `ModeTile`. If the caller keeps the same function between
   * renders, the tiles can skip rendering when only the frame changes.
   */
  onChoose: (mode: LobbyMode['id']) => void
  /** Button that offers coins for watching an ad. */
  chest: ReactNode
  /** Side column with the player's profile. */
  aside: ReactNode
  /** Notice at the top of the page. */
  notice?: ReactNode
  /** Dialogs that cover the page. */
  children?: ReactNode
}

/**
 * Layout of the lobby, without player data. The build prerenders it, so that it is visible before the application is
 * loaded.
 */
export function LobbyFrame({ topBar, onChoose, chest, aside, notice, children }: LobbyFrameProps) {
  const { t } = useLocale()
  // The position of a mode in `LOBBY_MODES` sets its place in the grid and its animation delay of
  // 80 ms per step, so the third tile, with index 2, starts after 160 ms. `children` come last and
  // outside the shell, after the bottom dock in document order.
  return (
    <div className="app-shell t-premium-shell lobby-page">
      <div className="lobby-shell">
        {topBar}
        <main className="lobby-rail">
          <div className="lobby-hub" data-testid="lobby-hub">
            {notice}
            <section className="panel lobby-design-hero-panel" data-testid="lobby-design-hero-panel">
              <header className="v-hero" data-testid="lobby-design-header">
                <Eyebrow>Premium 304 · Strategy · Trump · Bidding</Eyebrow>
                <h1 className="v-hero-title">Choose Your Table</h1>
                <p className="v-hero-aside">
                  A premium global card-room. Find a table in under 10 seconds, invite friends worldwide, or sharpen
                  your play in the practice room.
                </p>
              </header>
            </section>
            <section className="modes-panel panel" aria-label={t('lobby_choose_battle')}>
              <header>
                <b className="v-heading">{t('lobby_quick_play')}</b>{' '}
                <span className="v-note">▸ {t('lobby_choose_battle')}</span>
              </header>
              <div className="lobby-modes-grid">
                {LOBBY_MODES.map((mode, index) => (
                  <ModeTile key={mode.id} mode={mode} index={index} onChoose={onChoose} />
                ))}
              </div>
            </section>
            <ChestStrip>{chest}</ChestStrip>
            <ShortcutDock />
          </div>
          {aside}
        </main>
      </div>
      <PremiumBottomDock activeRoute={currentProduct().routes.lobby} testId="lobby-premium-dock" />
      {children}
    </div>
  )
}
