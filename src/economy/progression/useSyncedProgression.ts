import { useEffect } from 'react'
import type { WalletState } from '../wallet/useWallet'
import { useLocalProgression } from './useLocalProgression'

/** The player's progress, with the coins that the account's wallet has gained elsewhere already among its own. */
export function useSyncedProgression({ economyEnabled, durability, wallet }: WalletState) {
  const progression = useLocalProgression()
  const { syncCoinsFromWallet } = progression
  const coins = economyEnabled && durability === 'signed-server' ? wallet.coins : 0
  useEffect(() => syncCoinsFromWallet(coins), [coins, syncCoinsFromWallet])
  return progression
}
