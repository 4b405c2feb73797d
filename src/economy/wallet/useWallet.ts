import { useEffect, useMemo, useSyncExternalStore } from 'react'
import { useAuth } from '../../accounts/session/useAuth'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { collectOpenMatchRewards } from '../rewards/matchRewardClaims'
import { collectProgressXp } from '../rewards/progressXpClaims'
import { type SharedWallet, sharedWallet } from './sharedWallets'
import type { WalletSnapshot } from './walletSnapshot'

export type WalletOwner = {
  readonly isSignedIn: boolean
  readonly authUserId: string | null | undefined
  readonly guestId?: string | null
}

export type WalletState = WalletSnapshot & {
  readonly economyEnabled: boolean
  readonly retry: () => void
  readonly applyServerWallet: SharedWallet['applyServerWallet']
}

/**
 * The player's coins, gems, XP and trophies: the account's when signed in, else the guest's on this device.
 * All screens show the same ones. Each mount reads the account's anew, and asks for what is still owed.
 */
export function useWallet({ isSignedIn, authUserId, guestId = null }: WalletOwner): WalletState {
  const economyEnabled = isFeatureEnabled('economy_phase2')
  const userId = economyEnabled && isSignedIn && authUserId ? authUserId : null
  // Nobody is given a guest's gifts who may turn out to have an account.
  const isGuest = useAuth().status !== 'loading' && !userId
  const wallet = sharedWallet(userId, economyEnabled && isGuest ? guestId : null)
  const snapshot = useSyncExternalStore(wallet.subscribe, wallet.read, wallet.read)

  useEffect(() => {
    wallet.sync()
    if (!userId) return
    collectOpenMatchRewards(userId)
    void collectProgressXp(userId)
  }, [wallet, userId])

  return useMemo(
    () => ({
      ...snapshot,
      economyEnabled,
      retry: wallet.sync,
      applyServerWallet: wallet.applyServerWallet,
    }),
    [snapshot, economyEnabled, wallet],
  )
}
