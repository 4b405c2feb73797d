import { useEffect, useMemo, useSyncExternalStore } from 'react'
import { memberId, type WhoPlays } from '../../accounts/session/whoPlays'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { collectOpenMatchRewards } from '../rewards/matchRewardClaims'
import { collectProgressXp } from '../rewards/progressXpClaims'
import { type SharedWallet, sharedWallet } from './sharedWallets'
import type { WalletSnapshot } from './walletSnapshot'

export type WalletState = WalletSnapshot & {
  readonly economyEnabled: boolean
  readonly retry: () => void
  readonly applyServerWallet: SharedWallet['applyServerWallet']
}

/**
 * Coins, gems, XP and trophies: the account's for a member, the device's for a guest, none while nobody knows who plays.
 * All screens show the same ones. Each mount reads the account's anew, and asks for what is still owed.
 */
export function useWallet(who: WhoPlays, guestId: string | null = null): WalletState {
  const economyEnabled = isFeatureEnabled('economy_phase2')
  const userId = economyEnabled ? memberId(who) : null
  const wallet = sharedWallet(userId, economyEnabled && who.kind === 'guest' ? guestId : null)
  const snapshot = useSyncExternalStore(wallet.subscribe, wallet.read, wallet.read)

  useEffect(() => {
    if (!userId) {
      // What a guest has is shown already. Writing it down draws the page again, as a piece of work of its own.
      const timer = setTimeout(wallet.sync, 0)
      return () => clearTimeout(timer)
    }
    wallet.sync()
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
