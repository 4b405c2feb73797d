/*
 * Shows either a hub of cards or one opened panel, with progression and wallet data loaded once at
 * page level and handed down to whichever is on screen. The open id decides the branch: it is
 * matched to a hub card, and without a match the hub and bottom dock appear. The hub opens panels
 * through the same open-part state that the panel uses to open or close an item category. That id
 * also decides whether the coin chip shows the wallet balance or the coins kept in the local
 * progression state.
 */
import { useSearchParams } from 'react-router'
import { PremiumBottomDock } from '../../shell/chrome/PremiumBottomDock'
import { PremiumDetailView } from '../../shell/chrome/PremiumDetailView'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { useOpenPart } from '../../shell/hooks/useOpenPart'
import { currentProduct } from '../../shell/product/product'
import type { CosmeticCategory } from '../catalogues/cosmetics'
import { useClaimOnce } from '../progression/useClaimOnce'
import { useLocalProgression } from '../progression/useLocalProgression'
import { HeroGradientDefs } from '../progressionPage/HeroMedallions'
import { HubPanel } from '../progressionPage/HubPanel'
import { type HubCardId, PROGRESSION_HUB_CARDS } from '../progressionPage/hubCards'
import { ProgressionHub } from '../progressionPage/ProgressionHub'
import { UNLOCK_CATEGORIES } from '../progressionPage/unlockCategories'
import { useLadderRating } from '../progressionPage/useLadderRating'
import { CoinChip } from '../wallet/CoinChip'
import { usePlayerWallet } from '../wallet/usePlayerWallet'
import '../progressionPage/progressionPanels.css'

/** Overview of the player's progress, rewards, missions and items. */
export function ProgressionPage() {
  const { routes } = currentProduct()
  const [query] = useSearchParams()
  const focus = query.get('focus') ?? ''
  const wallet = usePlayerWallet()
  const progression = useLocalProgression()
  const { state } = progression
  const { identity, balance, xp } = wallet
  const isGuest = identity.kind === 'guest'
  // Takes the rating from the local record together with the identity. The hub and the panels
  // receive the same result, so neither should work out a rating of its own.
  const rating = useLadderRating(identity, state.rating)

  // Called by the page and not by a panel, so anything the hook remembers outlasts a panel that
  // unmounts when the player returns to the hub.
  const claimOnce = useClaimOnce()

  // Only `daily` and `missions` are accepted from the query. Other text, such as `?focus=shop`,
  // gives null here, but still reaches the hub unchanged through `focus`.
  const openPanel = useOpenPart<HubCardId | CosmeticCategory>(focus === 'daily' || focus === 'missions' ? focus : null)
  // The id of the open panel can also be a category of items. Such a category is shown in the panel `unlocks`.
  const category = UNLOCK_CATEGORIES.find(({ id }) => id === openPanel.openId)?.id ?? null
  const openId = category ? 'unlocks' : openPanel.openId

  // These panels pay out and spend the coins of this device instead of the account's coins, because the server neither
  // pays their coins nor sells their items.
  const usesDeviceCoins =
    openId === 'daily' || openId === 'missions' || (openId === 'unlocks' && category !== 'card_back')
  // Guests are excluded, so their chip shows `balance` without a place. A signed-in player sees
  // device coins in `daily`, but the account balance in `unlocks` with the category `card_back`.
  // With no category chosen, `unlocks` counts as device coins, because null also differs from
  // `card_back`.
  const isPaidByDevice = !isGuest && usesDeviceCoins
  const openCard = PROGRESSION_HUB_CARDS.find((card) => card.id === openId)
  return (
    <PremiumPageShell
      title="Progression"
      subtitle="Balance · Rewards · Missions · Tables · Collection"
      backTo={routes.lobby}
      noScroll
      hasBottomDock={!openCard}
      testId="progression-page"
      actions={
        openCard && (
          <CoinChip
            coins={isPaidByDevice ? state.velmoraCoins : balance}
            place={isPaidByDevice ? 'on this device' : undefined}
            testId="progression-coin-balance"
          />
        )
      }
    >
      <HeroGradientDefs />
      {openCard ? (
        <PremiumDetailView
          key={openCard.id}
          title={openCard.title}
          icon={openCard.icon}
          breadcrumb="Progression"
          variant={openCard.variant}
          testId={`progression-detail-${openCard.id}`}
          onBack={openPanel.closeAll}
        >
          <HubPanel
            id={openCard.id}
            progression={progression}
            wallet={wallet}
            rating={rating}
            claimOnce={claimOnce}
            category={category}
            onOpenCategory={openPanel.open}
            onCloseCategory={openPanel.close}
          />
        </PremiumDetailView>
      ) : (
        <>
          <ProgressionHub xp={xp} balance={balance} rating={rating} focus={focus} onOpen={openPanel.open} />
          <PremiumBottomDock activeRoute={routes.progression} testId="progression-premium-dock" />
        </>
      )}
    </PremiumPageShell>
  )
}
