import { useEffect, useMemo, useRef, useSyncExternalStore } from 'react'
import { memberId, type WhoPlays } from '../../accounts/session/whoPlays'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { createDailyClaim } from './dailyClaim'
import type { DailyService } from './dailyService'

export type DailyClaimState<Snapshot> =
  /** `off`: this tab has no economy. `guest`: nobody is signed in. */
  | { readonly kind: 'off' | 'guest' | 'loading' }
  | { readonly kind: 'error'; readonly errorMessage: string; readonly retry: () => void }
  | { readonly kind: 'ready'; readonly snapshot: Snapshot; readonly isClaiming: boolean; readonly claim: () => void }

/** The signed-in player's daily claim; whoever signs in next begins anew. */
export function useDailyClaim<Snapshot>(
  service: DailyService<Snapshot>,
  who: WhoPlays,
  onClaimed?: (snapshot: Snapshot) => void,
): DailyClaimState<Snapshot> {
  const isOn = isFeatureEnabled('economy_phase2')
  const userId = isOn ? memberId(who) : null
  const latest = useRef({ userId, onClaimed })
  latest.current = { userId, onClaimed }

  const daily = useMemo(
    () =>
      createDailyClaim(service, (snapshot) => {
        // An answer that comes after another person has signed in is no news for them.
        if (latest.current.userId === userId) latest.current.onClaimed?.(snapshot)
      }),
    [service, userId],
  )
  const record = useSyncExternalStore(daily.subscribe, daily.read, daily.read)
  useEffect(() => (userId ? daily.follow() : undefined), [daily, userId])

  return useMemo(() => {
    const { phase, snapshot, errorMessage } = record
    if (!isOn) return { kind: 'off' }
    if (who.kind === 'guest') return { kind: 'guest' }
    if (phase === 'error') return { kind: 'error', errorMessage, retry: daily.retry }
    if (phase === 'loading' || !snapshot) return { kind: 'loading' }
    return { kind: 'ready', snapshot, isClaiming: phase === 'claiming', claim: daily.claim }
  }, [isOn, who.kind, record, daily])
}
