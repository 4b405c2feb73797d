import { levelFromXp } from '../../accounts/career/levels'
import { hashAccountId } from '../../accounts/session/hashAccountId'
import { currentIdentity, ownerId } from '../../accounts/session/playerIdentity'
import { LEVEL_MILESTONES } from '../catalogues/levelRewards'
import { grantCosmetic } from './cosmeticOwnership'
import { loadProgressionState, saveProgressionState, syncedCoins } from './progressionRecord'
import type { ProgressionState } from './progressionState'

const currentAccount = () => hashAccountId(ownerId(currentIdentity()) ?? '')

/** Accounts that still wait for an announced payment, each with its last known wallet balance. */
const unpaidBalances = new Map<string, number>()

/**
 * Announces coins that the device's record already contains and that the account's wallet will receive later. Without
 * the announcement, these coins would be added to the record again when the wallet receives them.
 */
export function expectCoins(coins: number): void {
  const account = currentAccount()
  const previousBalance = syncedCoins.read()[account] ?? 0
  if (!unpaidBalances.has(account)) unpaidBalances.set(account, previousBalance)
  syncedCoins.update((balances) => ({ ...balances, [account]: previousBalance + coins }))
}

/** Cancels the announced coins, because the account will not be paid. */
export function cancelExpectedCoins(): void {
  const account = currentAccount()
  const balance = unpaidBalances.get(account)
  if (balance === undefined) return
  unpaidBalances.delete(account)
  syncedCoins.update((balances) => ({ ...balances, [account]: balance }))
}

/**
 * Returns the wallet's balance minus the expected balance, which includes announced coins. Returns `null` until the
 * announced coins have arrived.
 */
function walletDifference(balance: number): number | null {
  const account = currentAccount()
  const expectedBalance = syncedCoins.read()[account] ?? 0
  const unpaidBalance = unpaidBalances.get(account)
  if (unpaidBalance !== undefined && balance >= unpaidBalance && balance < expectedBalance) {
    unpaidBalances.set(account, balance)
    return null
  }
  unpaidBalances.delete(account)
  if (balance !== expectedBalance) syncedCoins.update((balances) => ({ ...balances, [account]: balance }))
  return balance - expectedBalance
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
  const difference = walletDifference(coins)
  if (difference === null || (difference === 0 && xp === state.xp)) return
  saveProgressionState({ ...withLevelForXp(state, xp), velmoraCoins: Math.max(0, state.velmoraCoins + difference) })
}
