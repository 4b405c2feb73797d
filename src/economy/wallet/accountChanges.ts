import { onReconnectOrReturn } from '../../shell/device/onReconnectOrReturn'
import { readText, writeText } from '../../shell/storage/storage'
import { playerKey } from '../../shell/storage/storageNamespaces'
import type { WalletBalances } from './walletSnapshot'

const BALANCES_KEY = 'velmora304.wallet.heard.v1'

/** Time of the latest request whose balances were applied on this device. */
const REQUESTED_AT_KEY = 'velmora304.wallet.requestedAt.v1'

/** Notifies the browser's other tabs of new balances, through a storage event. */
export function notifyOtherTabs({ coins, gems, xp, trophies }: WalletBalances, requestedAtMs: number): void {
  writeText(playerKey(REQUESTED_AT_KEY), String(requestedAtMs))
  writeText(playerKey(BALANCES_KEY), [coins, gems, xp, trophies].join(' '))
}

/** Whether another tab has applied the balances of a later request. */
export function areBalancesOutdated(requestedAtMs: number): boolean {
  const latestMs = Number(readText(playerKey(REQUESTED_AT_KEY)))
  // A time in the future was stored before the device's clock was corrected.
  return requestedAtMs < latestMs && latestMs <= Date.now()
}

/**
 * Runs the callback when the account may have changed elsewhere: after a change in another tab, and when the page becomes
 * visible or online again. Returns a function that unsubscribes.
 */
export function subscribeToAccountChanges(refresh: () => void): () => void {
  const handleStorageEvent = ({ key }: StorageEvent) => {
    if (key === playerKey(BALANCES_KEY) && !document.hidden) refresh()
  }
  window.addEventListener('storage', handleStorageEvent)
  const unsubscribe = onReconnectOrReturn(refresh)
  return () => {
    window.removeEventListener('storage', handleStorageEvent)
    unsubscribe()
  }
}
