import { accountMark } from '../../accounts/session/accountMark'
import { authStore } from '../../accounts/session/useAuth'
import { loadProgressionState, saveProgressionState, syncedCoins } from './progressionRecord'

const accountHere = () => accountMark(authStore.getSnapshot().user?.id ?? '')

/** Coins that the device's record and the account's wallet receive both: the wallet's must not be taken over again. */
export function expectInWallet(coins: number): void {
  const account = accountHere()
  syncedCoins.update((now) => ({ ...now, [account]: (now[account] ?? 0) + coins }))
}

/**
 * Raises the coins to the balance of the signed-in player's wallet, and never lowers them. Coins that were spent here
 * stay spent: the raise is no larger than what the wallet has gained since the last time.
 */
export function syncCoinsFromWallet(balance: number): void {
  if (!Number.isFinite(balance) || balance <= 0) return
  const state = loadProgressionState()
  const account = accountHere()
  const gained = balance - (syncedCoins.read()[account] ?? 0)
  if (gained === 0) return
  syncedCoins.update((now) => ({ ...now, [account]: balance }))
  const raise = Math.min(gained, balance - state.velmoraCoins)
  if (raise > 0) saveProgressionState({ ...state, velmoraCoins: state.velmoraCoins + raise })
}
