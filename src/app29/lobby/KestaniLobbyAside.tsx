/*
 * Renders the side column of the lobby for the player it is given: name and portrait, coin
 * balance, short rules and a row for inviting friends. It loads and keeps nothing itself. The
 * balance appears only if the wallet has its economy enabled. Each rule hands its numeral to the
 * stylesheet in the custom property `--numeral`, with quotes inside the value, because CSS accepts
 * only a quoted string as generated text. The note '6 lines' is fixed text and has to change along
 * with the list of rules.
 */
import type { CSSProperties, ReactNode } from 'react'
import type { Player } from '../../economy/player/usePlayer'
import { CoinIcon } from '../../economy/wallet/CoinIcon'
import { ButtonLink } from '../../shell/controls/Button'
import { Panel } from '../../shell/controls/Panel'
import { Portrait } from '../../shell/controls/Portrait'
import { Link } from '../../shell/history/Link'
import { PRODUCTS } from '../../shell/product/product'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { AppInviteShareRow } from '../../social/appInvite/AppInviteShareRow'
import { KESTANI_LOBBY_QUICK_RULES } from './quickRules'
import './KestaniLobbyAside.css'

const { routes } = PRODUCTS.kestani29

/** The player's profile, the rules in six lines, and buttons to invite friends. */
export const KestaniLobbyAside = ({ player }: { player: Player }) => (
  <aside className="k29-lobby-aside" data-testid="kestani29-aside">
    <AsidePanel title="Player" note={player.identity.kind === 'guest' ? 'Guest' : 'Signed in'}>
      <div className="k29-player" data-testid="kestani29-player-chip">
        <Portrait photo={player.photo} letter={player.initial} aria-hidden="true" />
        <div>
          <b className="v-line" data-testid="kestani29-player-name" translate="no">
            {player.name}
          </b>
          <small className="v-note v-line" data-testid="kestani29-player-handle" translate="no">
            {player.handle}
          </small>
        </div>
      </div>
      {player.wallet.economyEnabled && <CoinChip coins={player.coins} />}
    </AsidePanel>
    <AsidePanel title="Quick Rules" note="6 lines">
      <ol className="k29-quick-rules" data-testid="kestani29-rules-short">
        {KESTANI_LOBBY_QUICK_RULES.map(({ numeral, before, bold, after }) => (
          <li key={numeral} style={{ '--numeral': `"${numeral}"` } as CSSProperties}>
            {before}
            {bold && <b>{bold}</b>}
            {after}
          </li>
        ))}
      </ol>
      <Link className="v-link" to={routes.rules} data-testid="kestani29-rules-deep-link">
        Read the full rulebook →
      </Link>
    </AsidePanel>
    <AsidePanel title="Share Kestani 29" note="Invite friends">
      <AppInviteShareRow variant="compact" heading="" testId="kestani29-app-invite-share" gameId="kestani29" />
    </AsidePanel>
  </aside>
)

/**
 * Gives the panels of the column the same head of title and note. It may stand below the component
 * that uses it, because it is called only during rendering, when the module has finished loading.
 */
const AsidePanel = ({ title, note, children }: { title: string; note: string; children: ReactNode }) => (
  <Panel>
    <header className="k29-lobby-head">
      <h2>{title}</h2>
      <small>{note}</small>
    </header>
    {children}
  </Panel>
)

/**
 * A balance of null means that the number is not known, which is not the same as 0: zero is
 * formatted like other amounts, null is shown as a dash.
 */
function CoinChip({ coins }: { coins: number | null }) {
  const coinText = coins === null ? '—' : formatLocalCount(coins)
  // The aria-label replaces the content of the link for screen readers, so it has to state the
  // balance itself. For null it says 'not known yet', as a dash would tell a listener nothing.
  return (
    <ButtonLink
      to={routes.store}
      aria-label={`Coin balance: ${coins === null ? 'not known yet' : coinText}. Open Store.`}
      data-testid="kestani29-lobby-coin-chip"
    >
      <CoinIcon />
      <b data-testid="kestani29-lobby-coin-amount">{coinText}</b>
      Coins <span aria-hidden="true">›</span>
    </ButtonLink>
  )
}
