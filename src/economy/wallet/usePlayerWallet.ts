import { useSyncExternalStore } from 'react'
import { useGuestIdentity } from '../../accounts/guest/useGuestIdentity'
import { useWhoPlays, type WhoPlays } from '../../accounts/session/whoPlays'
import { loadProgressionState, subscribeToProgression } from '../progression/progressionRecord'
import { useWallet, type WalletState } from './useWallet'
import { areBalancesKnown } from './walletSnapshot'

export type PlayerWallet = WalletState & {
  readonly who: WhoPlays
  /**
   * The player's coins on every page: the account's balance, or a guest's balance on the device. `null` until it is
   * known. If the backend's economy is turned off, the device's balance is used.
   */
  readonly balance: number | null
  /** The player's XP, which determine the level. */
  readonly xp: number | null
}

/** Returns the current player's wallet. */
export function usePlayerWallet(): PlayerWallet {
  const who = useWhoPlays()
  const { identity } = useGuestIdentity()
  const wallet = useWallet(who, identity.guestId)
  const onDevice = useSyncExternalStore(subscribeToProgression, loadProgressionState)
  if (!wallet.economyEnabled) return { ...wallet, who, balance: onDevice.velmoraCoins, xp: onDevice.xp }
  const { coins, xp } = wallet.wallet
  return { ...wallet, who, ...(areBalancesKnown(wallet) ? { balance: coins, xp } : { balance: null, xp: null }) }
}
