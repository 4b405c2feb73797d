import { usePlayer } from '../../economy/player/usePlayer'
import { Bn } from '../../game29/brand/Bn'
import { Kestani29Coin29 } from '../../game29/brand/Kestani29Brand'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { Banner } from '../../shell/controls/Banner'
import { ButtonLink } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { HeroHead } from '../../shell/controls/HeroHead'
import { Panel } from '../../shell/controls/Panel'
import { Tile, TileGrid } from '../../shell/controls/TileGrid'
import { PRODUCTS } from '../../shell/product/product'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { COIN_BUNDLES, type CoinBundle } from '../../store/catalogue/storeCatalogue'
import { BackToLobby } from '../frame/BackToLobby'
import './KestaniStorePage.css'

/** The store of both games sells the packs, and leads back here. */
const storeFor = ({ playProductId }: CoinBundle) =>
  `${PRODUCTS.velmora304.routes.store}?bundle=${encodeURIComponent(playProductId)}&from=kestani29`

const priceOf = ({ priceUsdCents }: CoinBundle) => `US$${(priceUsdCents / 100).toFixed(2)}`

/** The player's coins, and the packs that will add to them. */
export function KestaniStorePage() {
  const { who, coins } = usePlayer()
  const isGuest = who.kind === 'guest'
  return (
    <KestaniHubFrame page="store">
      <div className="k29-cs-page" data-testid="kestani29-cs-root">
        <Kestani29Coin29 className="k29-cs-coin" />
        <HeroHead
          title="Coin Store"
          subtitle={<Bn>কেস্তানি ২৯ · কয়েন প্যাক</Bn>}
          aside="Premium Orvelle Games coin packs — soft currency only, no deposits, no withdrawals, no cash-out.  One balance follows you across every sibling game."
        />
        <Panel className="k29-cs-balance" data-testid="kestani29-cs-balance">
          <Eyebrow>Your Balance</Eyebrow>
          <strong data-testid="kestani29-cs-balance-amount">⊛ {coins === null ? '—' : formatLocalCount(coins)}</strong>
        </Panel>
        <Banner>Coin Packs</Banner>
        <TileGrid data-testid="kestani29-cs-grid">
          {COIN_BUNDLES.map((bundle) => (
            <Tile
              key={bundle.id}
              className="k29-cs-pack"
              data-testid={`kestani29-cs-pack-${bundle.id}`}
              data-available={bundle.available}
            >
              {bundle.badge && <Chip tone="gold">{bundle.badge}</Chip>}
              <span className="k29-cs-medallion" aria-hidden="true">
                <Bn>৳</Bn>
              </span>
              <h3>{bundle.name}</h3>
              <strong>{formatLocalCount(bundle.coins)}</strong>
              <small>Velmora Coins</small>
              <p>{bundle.valueLine}</p>
              <ButtonLink
                size="small"
                tone="gold"
                to={isGuest ? PRODUCTS.kestani29.routes.signIn : storeFor(bundle)}
                data-testid={`kestani29-cs-buy-${bundle.id}`}
              >
                {isGuest ? 'Sign in to buy' : priceOf(bundle)}
              </ButtonLink>
              <small>Secure billing coming soon</small>
            </Tile>
          ))}
        </TileGrid>
        <Eyebrow>In-game soft currency only · no cash-out · no withdrawals</Eyebrow>
        <BackToLobby code="cs" />
      </div>
    </KestaniHubFrame>
  )
}
