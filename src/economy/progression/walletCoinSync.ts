import { levelFromXp } from '../../accounts/career/levels'
import { accountMark } from '../../accounts/session/accountMark'
import { ownerId, whoPlays } from '../../accounts/session/whoPlays'
import { LEVEL_MILESTONES } from '../catalogues/levelRewards'
import { grantCosmetic } from './cosmeticOwnership'
import { loadProgressionState, saveProgressionState, syncedCoins } from './progressionRecord'
import type { ProgressionState } from './progressionState'

const accountHere = () => accountMark(ownerId(whoPlays()) ?? '')

/** Last known balance of accounts that still wait for a payment. */
const unpaidBalances = new Map<string, number>()

/**
 * Announces coins that are already part of the device's record and that the account's wallet will receive later.
 * Without the announcement, the change of the wallet would add them to the record again.
 */
export function expectInWallet(coins: number): void {
  const account = accountHere()
  const before = syncedCoins.read()[account] ?? 0
  if (!unpaidBalances.has(account)) unpaidBalances.set(account, before)
  syncedCoins.update((synced) => ({ ...synced, [account]: before + coins }))
}

/** Cancels the announced coins, because the account will not be paid. */
export function expectNothingInWallet(): void {
  const account = accountHere()
  const balance = unpaidBalances.get(account)
  if (balance === undefined) return
  unpaidBalances.delete(account)
  syncedCoins.update((synced) => ({ ...synced, [account]: balance }))
}

/** Returns how much the wallet has changed since the last call, or `null` while an announced payment is missing. */
function changeOfWallet(balance: number): number | null {
  const account = accountHere()
  const expected = syncedCoins.read()[account] ?? 0
  const unpaid = unpaidBalances.get(account)
  if (unpaid !== undefined && balance >= unpaid && balance < expected) {
    unpaidBalances.set(account, balance)
    return null
  }
  unpaidBalances.delete(account)
  if (balance !== expected) syncedCoins.update((synced) => ({ ...synced, [account]: balance }))
  return balance - expected
}

/**
 * Sets the XP and the level, and grants the level's items. A level reached on another device is not celebrated again.
 */
function withLevelOf(state: ProgressionState, xp: number): ProgressionState {
  const level = levelFromXp(xp)
  const items = LEVEL_MILESTONES.flatMap(({ atLevel, unlockCosmeticId: id }) => (id && atLevel <= level ? [id] : []))
  return items.reduce<ProgressionState>(
    (state, id) => {
      const granted = grantCosmetic(state, id)
      return granted.ok ? granted.next : state
    },
    { ...state, xp, level },
  )
}

/** Applies the signed-in player's wallet to the device's record: its change in coins, and its XP. */
export function followWallet({ coins, xp }: { readonly coins: number; readonly xp: number }): void {
  // Must be loaded first, because creating a new record clears the synced balances.
  const state = loadProgressionState()
  const change = changeOfWallet(coins)
  if (change === null || (change === 0 && xp === state.xp)) return
  saveProgressionState({ ...withLevelOf(state, xp), velmoraCoins: Math.max(0, state.velmoraCoins + change) })
}
