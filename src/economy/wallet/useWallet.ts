import { useEffect, useMemo } from 'react'
import { type PlayerIdentity, signedInUserId, useSessionRetry } from '../../accounts/session/playerIdentity'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { useStore } from '../../shell/hooks/store'
import { submitPendingClaims } from '../rewards/matchRewardClaims'
import { type SharedWallet, sharedWallet } from './sharedWallets'
import type { WalletSnapshot } from './walletSnapshot'

export type WalletState = WalletSnapshot & {
  readonly economyEnabled: boolean
  readonly retry: () => void
  readonly applyServerWallet: SharedWallet['applyServerWallet']
}

/**
 * Returns coins, gems, XP and trophies: the account's for signed-in players, the device's for guests, and none while
 * the identity is unknown. Each mount reloads the account's balances and claims outstanding rewards.
 */
export function useWallet(identity: PlayerIdentity, guestId: string | null = null): WalletState {
  const economyEnabled = isFeatureEnabled('economy_phase2')
  const userId = economyEnabled ? signedInUserId(identity) : null
  const wallet = sharedWallet(userId, economyEnabled && identity.kind === 'guest' ? guestId : null)
  const snapshot = useStore(wallet)
  const retrySession = useSessionRetry()

  useEffect(() => {
    if (!userId) {
      // Saves a guest's wallet only after the first render, which would otherwise take longer.
      const timer = setTimeout(wallet.sync, 0)
      return () => clearTimeout(timer)
    }
    wallet.sync()
    void submitPendingClaims(userId)
  }, [wallet, userId])

  return useMemo(
    () => ({
      ...snapshot,
      ...(retrySession && { durability: 'signed-error' as const }),
      economyEnabled,
      retry: retrySession ?? wallet.sync,
      applyServerWallet: wallet.applyServerWallet,
    }),
    [snapshot, economyEnabled, wallet, retrySession],
  )
}
