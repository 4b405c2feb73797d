import { useGuestIdentity } from '../../accounts/guest/useGuestIdentity'
import { type PlayerIdentity, useIdentity } from '../../accounts/session/playerIdentity'
import { useProgressionState } from '../progression/progressionRecord'
import { useWallet, type WalletState } from './useWallet'
import { areBalancesKnown } from './walletSnapshot'

export type PlayerWallet = WalletState & {
  readonly identity: PlayerIdentity
  /**
   * The player's coins: the account's balance for signed-in players, the device's balance for guests. `null` until it
   * is known. While the backend's economy is turned off, all players have the device's balance.
   */
  readonly balance: number | null
  /** The player's XP, which determine the level. */
  readonly xp: number | null
}

/** Returns the current player's wallet. */
export function usePlayerWallet(): PlayerWallet {
  const playerIdentity = useIdentity()
  const { identity } = useGuestIdentity()
  const wallet = useWallet(playerIdentity, identity.guestId)
  const deviceRecord = useProgressionState()
  if (!wallet.economyEnabled)
    return { ...wallet, identity: playerIdentity, balance: deviceRecord.velmoraCoins, xp: deviceRecord.xp }
  const { coins, xp } = wallet.wallet
  return {
    ...wallet,
    identity: playerIdentity,
    ...(areBalancesKnown(wallet) ? { balance: coins, xp } : { balance: null, xp: null }),
  }
}
