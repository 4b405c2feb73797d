/*
 * Shows the player's coin balance and the coin packs, whose purchase links lead to the store of
 * the other product. `BundleStoreGrid` draws the packs and asks this page for the action under
 * each one; paid packs get a `BuyPack` and the rest get nothing. A guest's link goes to the
 * sign-in page instead. The store link carries the product id, encoded for use in a query, and
 * `from=kestani29` to say where the player came from.
 */
import { usePlayer } from '../../economy/player/usePlayer'
import { Bn } from '../../game29/brand/Bn'
import { Kestani29Coin29 } from '../../game29/brand/Kestani29Brand'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { Banner } from '../../shell/controls/Banner'
import { ButtonLink } from '../../shell/controls/Button'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { HeroHead } from '../../shell/controls/HeroHead'
import { Panel } from '../../shell/controls/Panel'
import { PRODUCTS } from '../../shell/product/product'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { BundleStoreGrid } from '../../store/bundles/BundleStoreGrid'
import { LockChip } from '../../store/bundles/BundleTile'
import { COIN_BUNDLES, type CoinBundle, isPaidBundle } from '../../store/catalogue/storeCatalogue'
import { BackToLobby } from '../frame/BackToLobby'
import './KestaniStorePage.css'

/** Returns the URL of a coin pack in the store of the 304 product, which both products share. */
const storeUrlFor = ({ playProductId }: CoinBundle) =>
  `${PRODUCTS.velmora304.routes.store}?bundle=${encodeURIComponent(playProductId)}&from=kestani29`

/**
 * Prices are whole cents, and dividing happens only for display. 499 gives US$4.99, and
 * `toFixed(2)` keeps the zeros of 500, which gives US$5.00.
 */
const priceText = ({ priceUsdCents }: CoinBundle) => `US$${(priceUsdCents / 100).toFixed(2)}`

/** Price and link of a coin pack. The link is not a primary button, because the store sells nothing yet. */
const BuyPack = ({ bundle, isGuest }: { bundle: CoinBundle; isGuest: boolean }) => (
  <>
    <ButtonLink
      size="small"
      to={isGuest ? PRODUCTS.kestani29.routes.signIn : storeUrlFor(bundle)}
      data-testid={`kestani29-cs-buy-${bundle.id}`}
    >
      {isGuest ? 'Sign in to buy' : priceText(bundle)}
    </ButtonLink>
    <LockChip text="Secure billing coming soon" testId={`kestani29-cs-lock-${bundle.id}`} />
  </>
)

/** The player's coins, and the planned coin packs. */
export function KestaniStorePage() {
  const { identity, coins } = usePlayer()
  // Only a confirmed guest is asked to sign in. Any other identity sees the price and the store
  // link.
  const isGuest = identity.kind === 'guest'
  // A null balance is unknown and shows a dash, whereas 0 is a real balance and shows as a number.
  // In `actionOf`, `isPaidBundle` also narrows the type, which `BuyPack` needs for the price and
  // product id; for other tiles the result is `false`, which React renders as nothing.
  return (
    <KestaniHubFrame page="store">
      <div className="k29-flow" data-testid="kestani29-cs-root">
        <header className="k29-cs-head">
          <Kestani29Coin29 />
          <HeroHead
            align="start"
            title="Coin Store"
            subtitle={<Bn>কেস্তানি ২৯ · কয়েন প্যাক</Bn>}
            aside="Premium Orvelle Games coin packs — soft currency only, no deposits, no withdrawals, no cash-out.  One balance follows you across every sibling game."
          />
          <Panel data-testid="kestani29-cs-balance">
            <Eyebrow>Your Balance</Eyebrow>
            <strong className="v-heading" data-testid="kestani29-cs-balance-amount">
              ⊛ {coins === null ? '—' : formatLocalCount(coins)}
            </strong>
          </Panel>
        </header>
        <Banner>Coin Packs</Banner>
        <div className="k29-cs-packs" data-testid="kestani29-cs-grid">
          <BundleStoreGrid
            bundles={COIN_BUNDLES}
            columns={4}
            testIdPrefix="kestani29-cs-pack"
            actionOf={(tile) => isPaidBundle(tile) && <BuyPack bundle={tile} isGuest={isGuest} />}
          />
        </div>
        <Eyebrow>In-game soft currency only · no cash-out · no withdrawals</Eyebrow>
        <BackToLobby code="cs" />
      </div>
    </KestaniHubFrame>
  )
}
