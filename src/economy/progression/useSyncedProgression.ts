import { useEffect, useMemo } from 'react'
import { levelFromXp } from '../../accounts/career/levels'
import type { WalletState } from '../wallet/useWallet'
import { useLocalProgression } from './useLocalProgression'

/**
 * The player's progress, with what the account has gained elsewhere already in it: coins are taken over into the
 * device's record, while XP and level are only shown, since the record still owes the gifts of its own next levels.
 */
export function useSyncedProgression({ economyEnabled, durability, wallet }: WalletState) {
  const progression = useLocalProgression()
  const { state, syncCoinsFromWallet } = progression
  const isAccount = economyEnabled && durability === 'signed-server'
  const coins = isAccount ? wallet.coins : 0
  useEffect(() => syncCoinsFromWallet(coins), [coins, syncCoinsFromWallet])
  const xp = Math.max(state.xp, isAccount ? wallet.xp : 0)
  return { ...progression, state: useMemo(() => ({ ...state, xp, level: levelFromXp(xp) }), [state, xp]) }
}
