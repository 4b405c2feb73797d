/*
 * Chooses the panel for the selected tile and connects it to the player's data. `progression`
 * supplies the device's record and the actions on it, while `wallet` supplies the identity,
 * balance and XP. The component keeps no state: the open category, too, comes from the caller and
 * is changed through callbacks.
 */
import type { CosmeticCategory } from '../catalogues/cosmetics'
import { balanceForTableTiers, resolveTableTier } from '../progression/tableTierChoice'
import type { useClaimOnce } from '../progression/useClaimOnce'
import type { useLocalProgression } from '../progression/useLocalProgression'
import type { PlayerWallet } from '../wallet/usePlayerWallet'
import { DailyMissionsPanel } from './DailyMissionsPanel'
import { DailyRewardPanel } from './DailyRewardPanel'
import type { HubCardId } from './hubCards'
import { CoinsPanel, LevelPanel, RatingPanel, XpPanel } from './statPanels'
import { TableTiersPanel } from './TableTiersPanel'
import { UnlocksPanel } from './UnlocksPanel'

type HubPanelProps = {
  id: HubCardId
  progression: ReturnType<typeof useLocalProgression>
  wallet: PlayerWallet
  rating: number | null
  claimOnce: ReturnType<typeof useClaimOnce>
  /** The category of cosmetic items that is shown; `null` for the list of categories. */
  category: CosmeticCategory | null
  onOpenCategory: (category: CosmeticCategory) => void
  onCloseCategory: () => void
}

/** The panel that opens when the player selects a tile of the progression page. */
export function HubPanel({
  id,
  progression,
  wallet,
  rating,
  claimOnce,
  category,
  onOpenCategory,
  onCloseCategory,
}: HubPanelProps) {
  const { state, todayIso } = progression
  const { identity, balance, xp } = wallet
  // An identity of kind 'unknown' does not count as a guest, so the panels do not ask such a
  // player to sign in.
  const isGuest = identity.kind === 'guest'
  // There is no default branch, so a new `HubCardId` needs its own case to show a panel.
  switch (id) {
    case 'level':
      return <LevelPanel state={state} xp={xp} />
    case 'xp':
      return <XpPanel state={state} xp={xp} isGuest={isGuest} />
    case 'coins':
      return <CoinsPanel state={state} todayIso={todayIso} balance={balance} isGuest={isGuest} />
    case 'rating':
      return <RatingPanel state={state} rating={rating} />
    case 'daily':
      return (
        <DailyRewardPanel
          state={state}
          todayIso={todayIso}
          bonusNoteFor={wallet.economyEnabled && identity.kind !== 'unknown' ? identity.kind : null}
          onClaim={progression.claimDaily}
        />
      )
    // The claim is passed to `claimOnce` as a function and not started here. The `id` in the
    // callback is the mission's and hides the tile's `id`.
    case 'missions':
      return (
        <DailyMissionsPanel
          state={state}
          todayIso={todayIso}
          isGuest={isGuest}
          onClaim={(id) => claimOnce(() => progression.claimMission(id))}
        />
      )
    // The panel and `selectTier` get the same converted balance, so display and choice rest on one
    // amount. `resolveTableTier` takes the balance unconverted.
    case 'tiers':
      return (
        <TableTiersPanel
          isGuest={isGuest}
          selectedId={resolveTableTier(state.selectedTableTier, balance)}
          balance={balanceForTableTiers(balance)}
          onSelect={(tierId) => progression.selectTier(tierId, balanceForTableTiers(balance))}
        />
      )
    case 'unlocks':
      return (
        <UnlocksPanel progression={progression} category={category} onOpen={onOpenCategory} onClose={onCloseCategory} />
      )
  }
}
