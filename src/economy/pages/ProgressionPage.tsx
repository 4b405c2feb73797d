import { useSearchParams } from 'react-router'
import { PremiumBottomDock } from '../../shell/chrome/PremiumBottomDock'
import { PremiumDetailView } from '../../shell/chrome/PremiumDetailView'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { useOpenPart } from '../../shell/hooks/useOpenPart'
import { currentProduct } from '../../shell/product/product'
import type { CosmeticCategory } from '../catalogues/cosmetics'
import { coinsForTables, playedTableTier } from '../progression/tableTierChoice'
import { useClaimOnce } from '../progression/useClaimOnce'
import { useLocalProgression } from '../progression/useLocalProgression'
import { DailyMissionsPanel } from '../progressionPage/DailyMissionsPanel'
import { DailyRewardPanel } from '../progressionPage/DailyRewardPanel'
import { CoinsPanel, LevelPanel, RatingPanel, XpPanel } from '../progressionPage/figurePanels'
import { HeroGradientDefs } from '../progressionPage/HeroMedallions'
import { type HubCardId, PROGRESSION_HUB_CARDS } from '../progressionPage/hubCards'
import { ProgressionHub } from '../progressionPage/ProgressionHub'
import { TableTiersPanel } from '../progressionPage/TableTiersPanel'
import { UnlocksPanel } from '../progressionPage/UnlocksPanel'
import { UNLOCK_CATEGORIES } from '../progressionPage/unlockCategories'
import { useLadderRating } from '../progressionPage/useLadderRating'
import { CoinChip } from '../wallet/CoinChip'
import { usePlayerWallet } from '../wallet/usePlayerWallet'
import '../progressionPage/progressionPanels.css'

/** Everything that a player's progress has brought, and what it can be turned into. */
export function ProgressionPage() {
  const { routes } = currentProduct()
  const [query] = useSearchParams()
  const focus = query.get('focus') ?? ''
  const wallet = usePlayerWallet()
  const progression = useLocalProgression()
  const { state, todayIso } = progression
  const { who, balance, xp } = wallet
  const isGuest = who.kind === 'guest'
  const rating = useLadderRating(who, state.rating)

  const claimOnce = useClaimOnce()

  const part = useOpenPart<HubCardId | CosmeticCategory>(focus === 'daily' || focus === 'missions' ? focus : null)
  // Within the collection a kind of items opens.
  const category = UNLOCK_CATEGORIES.find(({ id }) => id === part.openId)?.id ?? null
  const openId = category ? 'unlocks' : part.openId

  function panel(id: HubCardId) {
    switch (id) {
      case 'level':
        return <LevelPanel state={state} xp={xp} />
      case 'xp':
        return <XpPanel state={state} xp={xp} />
      case 'coins':
        return <CoinsPanel state={state} todayIso={todayIso} balance={balance} isGuest={isGuest} />
      case 'rating':
        return <RatingPanel state={state} rating={rating} />
      case 'daily':
        return (
          <DailyRewardPanel
            state={state}
            todayIso={todayIso}
            bonusFor={wallet.economyEnabled && who.kind !== 'unknown' ? who.kind : null}
            onClaim={progression.claimDaily}
          />
        )
      case 'missions':
        return (
          <DailyMissionsPanel
            state={state}
            todayIso={todayIso}
            isGuest={isGuest}
            onClaim={(id) => claimOnce(() => progression.claimMission(id))}
          />
        )
      case 'tiers':
        return (
          <TableTiersPanel
            selectedId={playedTableTier(state.selectedTableTier, balance)}
            balance={coinsForTables(balance)}
            onSelect={(tierId) => progression.selectTier(tierId, coinsForTables(balance))}
          />
        )
      case 'unlocks':
        return <UnlocksPanel progression={progression} category={category} onOpen={part.open} onClose={part.close} />
    }
  }

  // What the server neither pays nor sells goes by the coins of the device.
  const isDevices = openId === 'daily' || openId === 'missions' || (openId === 'unlocks' && category !== 'card_back')
  const isDevicePaid = !isGuest && isDevices
  const open = PROGRESSION_HUB_CARDS.find((card) => card.id === openId)
  return (
    <PremiumPageShell
      title="Progression"
      subtitle="Balance · Rewards · Missions · Tables · Collection"
      backTo={routes.lobby}
      noScroll
      hasBottomDock={!open}
      testId="progression-page"
      actions={
        open && (
          <CoinChip
            coins={isDevicePaid ? state.velmoraCoins : balance}
            place={isDevicePaid ? 'on this device' : undefined}
            testId="progression-coin-balance"
          />
        )
      }
    >
      <HeroGradientDefs />
      {open ? (
        <PremiumDetailView
          key={open.id}
          title={open.title}
          icon={open.icon}
          breadcrumb="Progression"
          variant={open.variant}
          testId={`progression-detail-${open.id}`}
          onBack={part.closeAll}
        >
          {panel(open.id)}
        </PremiumDetailView>
      ) : (
        <>
          <ProgressionHub xp={xp} balance={balance} rating={rating} focus={focus} onOpen={part.open} />
          <PremiumBottomDock activeRoute={routes.progression} testId="progression-premium-dock" />
        </>
      )}
    </PremiumPageShell>
  )
}
