import { useEffect, useMemo, useRef } from 'react'
import { type PlayerIdentity, signedInUserId, useSessionRetry } from '../../accounts/session/playerIdentity'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { useStore } from '../../shell/hooks/store'
import { createDailyClaim } from './dailyClaim'
import type { DailyService } from './dailyService'

export type DailyClaimState<Snapshot> =
  /** `off`: the economy is turned off. `guest`: the player is not signed in. */
  | { readonly kind: 'off' | 'guest' | 'loading' }
  | { readonly kind: 'error'; readonly errorMessage: string; readonly retry: () => void }
  | { readonly kind: 'ready'; readonly snapshot: Snapshot; readonly isClaiming: boolean; readonly claim: () => void }

/** The daily claim of the signed-in player. Starts again when another player signs in. */
export function useDailyClaim<Snapshot>(
  service: DailyService<Snapshot>,
  identity: PlayerIdentity,
  onClaimed?: (snapshot: Snapshot) => void,
): DailyClaimState<Snapshot> {
  const isEconomyEnabled = isFeatureEnabled('economy_phase2')
  const userId = isEconomyEnabled ? signedInUserId(identity) : null
  const latest = useRef({ userId, onClaimed })
  latest.current = { userId, onClaimed }

  const claimStore = useMemo(
    () =>
      createDailyClaim(service, (snapshot) => {
        // Ignores a response that arrives after another player has signed in.
        if (latest.current.userId === userId) latest.current.onClaimed?.(snapshot)
      }),
    [service, userId],
  )
  const record = useStore(claimStore)
  const retrySession = useSessionRetry()
  useEffect(() => (userId ? claimStore.follow() : undefined), [claimStore, userId])

  return useMemo(() => {
    const { phase, snapshot, errorMessage } = record
    if (!isEconomyEnabled) return { kind: 'off' }
    if (identity.kind === 'guest') return { kind: 'guest' }
    if (retrySession) return { kind: 'error', errorMessage: `Couldn't sync ${service.name}`, retry: retrySession }
    if (phase === 'error') return { kind: 'error', errorMessage, retry: claimStore.retry }
    if (phase === 'loading' || !snapshot) return { kind: 'loading' }
    return { kind: 'ready', snapshot, isClaiming: phase === 'claiming', claim: claimStore.claim }
  }, [isEconomyEnabled, identity.kind, record, claimStore, service, retrySession])
}
