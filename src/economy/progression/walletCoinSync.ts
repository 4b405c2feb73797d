import { accountMark } from '../../accounts/session/accountMark'
import { authStore } from '../../accounts/session/useAuth'
import { loadProgressionState, saveProgressionState, syncedCoins } from './progressionRecord'

const accountHere = () => accountMark(authStore.getSnapshot().user?.id ?? '')

/** The balance of accounts that are still to be paid for a match. */
const unpaidBalances = new Map<string, number>()

/** Coins that the device's record and the account's wallet receive both: the wallet's must not be taken over again. */
export function expectInWallet(coins: number): void {
  const account = accountHere()
  const before = syncedCoins.read()[account] ?? 0
  if (!unpaidBalances.has(account)) unpaidBalances.set(account, before)
  syncedCoins.update((now) => ({ ...now, [account]: before + coins }))
}

/** The account is not paid for the match after all. */
export function expectNothingInWallet(): void {
  const account = accountHere()
  const balance = unpaidBalances.get(account)
  if (balance === undefined) return
  unpaidBalances.delete(account)
  syncedCoins.update((now) => ({ ...now, [account]: balance }))
}

/**
 * Raises the coins to the balance of the signed-in player's wallet, and never lowers them. Coins that were spent here
 * stay spent: the raise is no larger than what the wallet has gained since the last time.
 */
export function syncCoinsFromWallet(balance: number): void {
  if (!Number.isFinite(balance) || balance <= 0) return
  const state = loadProgressionState()
  const account = accountHere()
  const expected = syncedCoins.read()[account] ?? 0
  const unpaid = unpaidBalances.get(account)
  if (unpaid !== undefined && balance >= unpaid && balance < expected) {
    unpaidBalances.set(account, balance)
    return
  }
  unpaidBalances.delete(account)
  const gained = balance - expected
  if (gained === 0) return
  syncedCoins.update((now) => ({ ...now, [account]: balance }))
  const raise = Math.min(gained, balance - state.velmoraCoins)
  if (raise > 0) saveProgressionState({ ...state, velmoraCoins: state.velmoraCoins + raise })
}
