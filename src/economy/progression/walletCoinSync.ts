import { levelFromXp } from '../../accounts/career/levels'
import { hashAccountId } from '../../accounts/session/hashAccountId'
import { currentIdentity, ownerId } from '../../accounts/session/playerIdentity'
import { LEVEL_MILESTONES } from '../catalogues/levelRewards'
import { grantCosmetic } from './cosmeticOwnership'
import { loadProgressionState, saveProgressionState, syncedCoins } from './progressionRecord'
import type { ProgressionState } from './progressionState'

const currentAccount = () => hashAccountId(ownerId(currentIdentity()) ?? '')

/** Returns the account's balance that this device has loaded last, or 0. */
export const lastKnownBalance = (): number => syncedCoins.read()[currentAccount()] ?? 0

/**
 * Announces coins of the device's record that the account will receive as well. They then count only once: the next
 * `applyWallet` removes them from the record if the wallet does not contain them yet, and a later one adds them.
 */
export function expectCoins(coins: number): void {
  const account = currentAccount()
  syncedCoins.update((balances) => ({ ...balances, [account]: (balances[account] ?? 0) + coins }))
}

/** Sets the XP and the level, and grants the items of that level. The "level up" screen is not shown. */
function withLevelForXp(state: ProgressionState, xp: number): ProgressionState {
  const level = levelFromXp(xp)
  const items = LEVEL_MILESTONES.flatMap(({ atLevel, unlockCosmeticId: id }) => (id && atLevel <= level ? [id] : []))
  return items.reduce<ProgressionState>(
    (state, id) => {
      const grantResult = grantCosmetic(state, id)
      return grantResult.ok ? grantResult.next : state
    },
    { ...state, xp, level },
  )
}

/**
 * Updates the device's record from the signed-in player's wallet: adds the change in coins since the last update, and
 * copies the XP.
 */
export function applyWallet({ coins, xp }: { readonly coins: number; readonly xp: number }): void {
  // Must be loaded first, because creating a new record clears the synced balances.
  const state = loadProgressionState()
  const difference = coins - lastKnownBalance()
  if (difference === 0 && xp === state.xp) return
  syncedCoins.update((balances) => ({ ...balances, [currentAccount()]: coins }))
  saveProgressionState({ ...withLevelForXp(state, xp), velmoraCoins: Math.max(0, state.velmoraCoins + difference) })
}
