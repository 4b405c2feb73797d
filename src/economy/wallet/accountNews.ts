import { onReturn } from '../../shell/device/onReturn'
import { playerKey } from '../../shell/storage/playerShelves'
import { writeText } from '../../shell/storage/storage'
import type { WalletBalances } from './walletSnapshot'

const KEY = 'velmora304.wallet.heard.v1'

/** The browser's other tabs learn of balances that are new. */
export function tellOtherTabs({ coins, gems, xp, trophies }: WalletBalances): void {
  writeText(playerKey(KEY), [coins, gems, xp, trophies].join(' '))
}

/**
 * Calls when the player's account may have changed without this page: another tab has heard of other balances, or the
 * page is back, in sight or on the net.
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
