/*
 * Lays out the lobby: bot tier and game modes in the main column, page links below them, and the
 * player's aside. The selected tier is the only state of the page. The chips change it, and the
 * mode tiles are computed from it again on each render, so they follow the selection.
 */
import { useState } from 'react'
import { usePlayer } from '../../economy/player/usePlayer'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { Panel } from '../../shell/controls/Panel'
import { useMusicTrack } from '../../shell/music/useMusicTrack'
import { KestaniLobbyAside } from '../lobby/KestaniLobbyAside'
import { KestaniLobbySoundToggle } from '../lobby/KestaniLobbySoundToggle'
import { KestaniModeTile } from '../lobby/KestaniModeTile'
import { KESTANI_TIER_CHIPS, type KestaniTier, kestaniModeTiles } from '../lobby/kestaniModes'
import { LobbyPageLinks } from '../lobby/LobbyPageLinks'
import { TierChips } from '../lobby/TierChips'
import './KestaniLobbyPage.css'

/**
 * Taken by position: the second chip is the default tier. Reordering the chips changes this
 * default, and also the ranks on the guest page.
 */
const [, PRO_TIER] = KESTANI_TIER_CHIPS

/** The lobby of Kestani 29, with links to all its pages. */
export function KestaniLobbyPage() {
  useMusicTrack('main_theme_loop')
  const player = usePlayer()
  // Kept in this component only, so leaving the lobby and coming back selects the default again.
  const [tier, setTier] = useState<KestaniTier>(PRO_TIER)
  return (
    <KestaniHubFrame page="lobby" actions={<KestaniLobbySoundToggle />}>
      <div className="k29-lobby" data-testid="kestani29-lobby-root">
        <div className="k29-lobby-main">
          <Panel className="k29-lobby-hub" data-testid="kestani29-hub">
            <header className="k29-lobby-head">
              <h2>Quick Play</h2>
              <small>Pick a table</small>
            </header>
            <TierChips selected={tier} onSelect={setTier} />
            <div className="k29-lobby-modes" data-testid="kestani29-modes-grid">
              {kestaniModeTiles(tier).map((tile) => (
                <KestaniModeTile key={tile.id} tile={tile} />
              ))}
            </div>
          </Panel>
          <LobbyPageLinks isGuest={player.identity.kind === 'guest'} />
        </div>
        <KestaniLobbyAside player={player} />
      </div>
    </KestaniHubFrame>
  )
}
