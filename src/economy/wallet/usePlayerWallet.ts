import { useSyncExternalStore } from 'react'
import { useGuestIdentity } from '../../accounts/guest/useGuestIdentity'
import { useWhoPlays, type WhoPlays } from '../../accounts/session/whoPlays'
import { loadProgressionState, subscribeToProgression } from '../progression/progressionRecord'
import { useWallet, type WalletState } from './useWallet'
import { areBalancesKnown } from './walletSnapshot'

export type PlayerWallet = WalletState & {
  readonly who: WhoPlays
  /**
   * The coins that a player reads on every page: the account's, or the guest's one balance. Null while nobody knows.
   * Without the economy of the backend, only the device counts.
   */
  readonly balance: number | null
}

const devicesCoins = () => loadProgressionState().velmoraCoins

/** The wallet of whoever is playing. */
export function usePlayerWallet(): PlayerWallet {
  const who = useWhoPlays()
  const { identity } = useGuestIdentity()
  const wallet = useWallet(who, identity.guestId)
  const onDevice = useSyncExternalStore(subscribeToProgression, devicesCoins, devicesCoins)
  const known = areBalancesKnown(wallet) ? wallet.wallet.coins : null
  return { ...wallet, who, balance: wallet.economyEnabled ? known : onDevice }
}
