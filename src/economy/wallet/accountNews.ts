import { onReturn } from '../../shell/device/onReturn'
import { playerKey } from '../../shell/storage/playerShelves'
import { writeText } from '../../shell/storage/storage'
import type { WalletBalances } from './walletSnapshot'

const KEY = 'velmora304.wallet.heard.v1'

/** Notifies the browser's other tabs of new balances, through a storage event. */
export function tellOtherTabs({ coins, gems, xp, trophies }: WalletBalances): void {
  writeText(playerKey(KEY), [coins, gems, xp, trophies].join(' '))
}

/**
 * Runs the callback when the account may have changed elsewhere: after a change in another tab, and when the page becomes
 * visible or online again. Returns a function that unsubscribes.
 */
export function followAccount(look: () => void): () => void {
  const onNews = ({ key }: StorageEvent) => {
    if (key === playerKey(KEY) && !document.hidden) look()
  }
  window.addEventListener('storage', onNews)
  const stop = onReturn(look)
  return () => {
    window.removeEventListener('storage', onNews)
    stop()
  }
}
