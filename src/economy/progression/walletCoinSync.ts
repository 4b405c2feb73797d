import { levelFromXp } from '../../accounts/career/levels'
import { accountMark } from '../../accounts/session/accountMark'
import { ownerId, whoPlays } from '../../accounts/session/whoPlays'
import { LEVEL_MILESTONES } from '../catalogues/levelRewards'
import { grantCosmetic } from './cosmeticOwnership'
import { loadProgressionState, saveProgressionState, syncedCoins } from './progressionRecord'
import type { ProgressionState } from './progressionState'

const accountHere = () => accountMark(ownerId(whoPlays()) ?? '')

/** The balance of accounts that are still to be paid for a match. */
const unpaidBalances = new Map<string, number>()

/** Coins that the device's record and the account's wallet receive both: the wallet's must not be taken over again. */
export function expectInWallet(coins: number): void {
  const account = accountHere()
  const before = syncedCoins.read()[account] ?? 0
  if (!unpaidBalances.has(account)) unpaidBalances.set(account, before)
  syncedCoins.update((synced) => ({ ...synced, [account]: before + coins }))
}

/** The account is not paid after all. */
export function expectNothingInWallet(): void {
  const account = accountHere()
  const balance = unpaidBalances.get(account)
  if (balance === undefined) return
  unpaidBalances.delete(account)
  syncedCoins.update((synced) => ({ ...synced, [account]: balance }))
}

/** What the wallet has gained or spent since the last time; null while a match is still to be paid. */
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

/** A level that was reached elsewhere is no news here, but its items are the player's. */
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

/** The device's record follows the signed-in player's wallet: its coins with every gain and purchase, and its level. */
export function followWallet({ coins, xp }: { readonly coins: number; readonly xp: number }): void {
  // The record is read first: one that begins anew has taken over nothing yet.
  const state = loadProgressionState()
  const change = changeOfWallet(coins)
  if (change === null || (change === 0 && xp === state.xp)) return
  saveProgressionState({ ...withLevelOf(state, xp), velmoraCoins: Math.max(0, state.velmoraCoins + change) })
}
