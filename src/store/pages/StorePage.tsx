/*
 * Lays out the coin store and connects its parts to the URL, the wallet and the rewarded ad. The
 * query decides which tab is open and where the back button leads, so the page keeps no state of
 * its own for either. The wallet feeds the balance in the header and the value panel, and is
 * passed to `useStoreAd`, which updates it when an ad is paid. The resulting state and callback go
 * down to the card on the free tab.
 */
import { useNavigate, useSearchParams } from 'react-router'
import { areCupsOver } from '../../economy/catalogues/cupSeason'
import { usePlayerWallet } from '../../economy/wallet/usePlayerWallet'
import { CoinHud } from '../../shell/chrome/CoinHud'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { currentProduct, PRODUCTS } from '../../shell/product/product'
import { type AdMobBridge, getAdMobBridge } from '../ads/adMobBridge'
import { StoreBoardFiligree } from '../board/StoreBoardFiligree'
import { parseStoreTab, STORE_TAB_PARAM, type StoreTab, StoreTabs, storePanelLinks } from '../board/StoreTabs'
import { ValueAnchor } from '../board/ValueAnchor'
import { BundleStoreGrid } from '../bundles/BundleStoreGrid'
import { COIN_BUNDLES, PRICE_STATUS_TEXTS, STORE_SAFETY_TEXT } from '../catalogue/storeCatalogue'
import { DailyCoinsCard } from '../free/DailyCoinsCard'
import { useStoreAd } from '../free/useStoreAd'
import { WatchEarnCard } from '../free/WatchEarnCard'
import './StorePage.css'

type StorePageProps = {
  /** Gives access to the phone app's ads. Tests replace it. */
  adsBridge?: AdMobBridge
}

/** The coin store. One tab shows the bundles of coins, the other the ways to earn coins for free. */
export function StorePage({ adsBridge = getAdMobBridge() }: StorePageProps) {
  const navigate = useNavigate()
  const [query, setQuery] = useSearchParams()
  const { routes } = currentProduct()
  // Players who came from the other product return to its store. Any other value of `from`, or
  // none, leads to the lobby of the current product.
  const backTo = query.get('from') === 'kestani29' ? PRODUCTS.kestani29.routes.store : routes.lobby
  const tab = parseStoreTab(query.get(STORE_TAB_PARAM))
  const wallet = usePlayerWallet()
  // Called in the page and not in the free panel, so that a running ad or cooldown keeps its state
  // while the player looks at the other tab.
  const ad = useStoreAd(adsBridge, wallet)

  // Replaces the history entry, so that Back leaves the store instead of stepping through the
  // tabs.
  const selectTab = (next: StoreTab) =>
    setQuery(
      (query) => {
        // Changes a copy, so that other parameters such as `from` are kept.
        const newQuery = new URLSearchParams(query)
        // The packs are the default and need no parameter: `?tab=free&from=29` becomes `?from=29`.
        if (next === 'free') newQuery.set(STORE_TAB_PARAM, next)
        else newQuery.delete(STORE_TAB_PARAM)
        return newQuery
      },
      { replace: true },
    )

  // The different `key` of each panel makes React mount a new element when the tab changes,
  // instead of reusing the old one.
  return (
    <PremiumPageShell
      title="Coin Store"
      subtitle={areCupsOver() ? 'For cosmetics and progression' : 'For tournaments, cosmetics, and progression'}
      backTo={backTo}
      noScroll
      testId="store-page"
      actions={<CoinHud coins={wallet.balance} hideTopUp testId="store-coin-hud" />}
    >
      <div className="store-place">
        <div className="store-board" data-active-tab={tab} data-testid="store-board">
          <StoreBoardFiligree corner="tl" />
          <StoreBoardFiligree corner="tr" />
          <StoreBoardFiligree corner="bl" />
          <StoreBoardFiligree corner="br" />
          <StoreTabs tab={tab} onChoose={selectTab} />
          {tab === 'packs' ? (
            <div key={tab} className="store-panel" {...storePanelLinks(tab)}>
              <ValueAnchor coins={wallet.balance} isGuest={wallet.identity.kind === 'guest'} />
              <section className="store-bundles" aria-label="Coin bundles" data-testid="store-bundles-section">
                <header>
                  <h2 className="v-heading">Coin Bundles</h2>
                  <p className="v-note">
                    Get Velmora Coins · {areCupsOver() ? '' : 'tournament entries, '}cosmetics, progression
                  </p>
                </header>
                <BundleStoreGrid bundles={COIN_BUNDLES} columns={4} mode="full" testIdPrefix="store-paid" />
                <p className="store-trust" data-testid="store-price-trust">
                  {PRICE_STATUS_TEXTS.trustFooter}
                </p>
              </section>
            </div>
          ) : (
            <div key={tab} className="store-panel" {...storePanelLinks(tab)}>
              <section className="store-free" aria-label="Free coins" data-testid="store-free-section">
                <DailyCoinsCard
                  testId="store-daily-card"
                  onView={() => navigate(`${routes.progression}?focus=daily`)}
                />
                <WatchEarnCard testId="store-watch-card" state={ad.state} onWatchAd={ad.watchRewardedAd} />
              </section>
            </div>
          )}
          <p className="store-safety" data-testid="store-safety-notice">
            {STORE_SAFETY_TEXT}
          </p>
        </div>
      </div>
    </PremiumPageShell>
  )
}
