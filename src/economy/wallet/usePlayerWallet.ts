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
  /** The same for the XP, from which the level follows. */
  readonly xp: number | null
}

/** The wallet of whoever is playing. */
export function usePlayerWallet(): PlayerWallet {
  const who = useWhoPlays()
  const { identity } = useGuestIdentity()
  const wallet = useWallet(who, identity.guestId)
  const onDevice = useSyncExternalStore(subscribeToProgression, loadProgressionState)
  if (!wallet.economyEnabled) return { ...wallet, who, balance: onDevice.velmoraCoins, xp: onDevice.xp }
  const { coins, xp } = wallet.wallet
  return { ...wallet, who, ...(areBalancesKnown(wallet) ? { balance: coins, xp } : { balance: null, xp: null }) }
}
