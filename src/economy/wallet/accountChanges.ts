import { onReconnectOrReturn } from '../../shell/device/onReconnectOrReturn'
import { writeText } from '../../shell/storage/storage'
import { playerKey } from '../../shell/storage/storageNamespaces'
import type { WalletBalances } from './walletSnapshot'

const BALANCES_KEY = 'velmora304.wallet.heard.v1'

/** Notifies the browser's other tabs of new balances, through a storage event. */
export function notifyOtherTabs({ coins, gems, xp, trophies }: WalletBalances): void {
  writeText(playerKey(BALANCES_KEY), [coins, gems, xp, trophies].join(' '))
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
