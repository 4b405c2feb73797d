import { useEffect, useRef, useState } from 'react'
import { type AdShowResult, getAdMobBridge } from './adMobBridge'
import { findPlacement } from './adPlacements'
import { readRewardedPlacementState, recordPlacementShown, writeRewardedPlacementState } from './placementCaps'
import { type AdFunnelEvent, recordAdFunnelEvent } from './recordAdFunnelEvent'
import { initialRewardedAdState, type RewardedAdState } from './rewardedAdState'
import { verifyRewardedAd } from './verifyRewardedAd'

const AD_GRANTED_HOLD_MS = 2500

export interface RewardedGrant {
  readonly coinsCredited: number
  readonly coinsBalanceAfter: number | null
}

export interface RewardedAdOptions {
  readonly placementId: string
  readonly platformAndroidNative: boolean
  readonly userId: string | null
  /** False while the page shows no button for the placement: it then counts no impression and shows no ad. */
  readonly enabled?: boolean
  readonly onGranted?: (grant: RewardedGrant) => void
}

const SHOW_FAILURES: Readonly<Partial<Record<AdShowResult['status'], string>>> = {
  dismissed_before_reward: 'Watch the full video to earn coins.',
  load_failed: "Ad couldn't load — try again.",
  show_failed: "Ad couldn't play — try again.",
}

const UNDER_WAY: readonly RewardedAdState['kind'][] = ['loading', 'verifying', 'granted']

/** One placement's offer, from the first look to the coins that the server has credited. */
export function useRewardedAd(options: RewardedAdOptions): { state: RewardedAdState; trigger: () => void } {
  const { placementId, platformAndroidNative, userId, enabled = true } = options
  const latest = useRef(options)
  latest.current = options
  const [state, setState] = useState(() => initialRewardedAdState(placementId, platformAndroidNative))
  const isBusy = useRef(false)
  const hold = useRef<ReturnType<typeof setTimeout>>(undefined)
  const hasCountedImpression = useRef(false)

  const derive = () => initialRewardedAdState(latest.current.placementId, latest.current.platformAndroidNative)

  useEffect(() => {
    const next = initialRewardedAdState(placementId, platformAndroidNative)
    setState((now) => (UNDER_WAY.includes(now.kind) ? now : next))
  }, [placementId, platformAndroidNative])

  useEffect(() => () => clearTimeout(hold.current), [])

  const record = (eventKind: string, details: Partial<AdFunnelEvent> = {}) =>
    recordAdFunnelEvent({ placementId, eventKind, platform: platformAndroidNative ? 'android' : 'web', ...details })

  const isOffered = enabled && state.kind === 'available' && userId !== null
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each hook, whatever changes later
  useEffect(() => {
    if (!isOffered || hasCountedImpression.current) return
    hasCountedImpression.current = true
    record('impression')
  }, [isOffered])

  async function run(): Promise<RewardedAdState> {
    const shown = await getAdMobBridge().showRewardedAd({ userId })
    if (shown.status === 'bridge_off' || shown.status === 'serve_flow_off') return derive()
    if (shown.status !== 'rewarded') {
      const eventKind = shown.status === 'dismissed_before_reward' ? 'dismissed' : 'failed'
      record(eventKind, { metadata: { adapter_status: shown.status } })
      return { kind: 'failed', reason: SHOW_FAILURES[shown.status] ?? 'Ad unavailable right now.' }
    }
    const { transactionId, adUnitId } = shown
    record('ad_started', { transactionId })
    setState({ kind: 'verifying' })
    const answer = await verifyRewardedAd({ transactionId, adUnitId, placementId })
    if (answer.kind !== 'answered') {
      const isRefused = answer.kind === 'refused'
      const reason = isRefused ? 'Verification failed. Tap retry.' : 'Verification returned no payload. Tap retry.'
      return { kind: 'failed', reason }
    }
    const { reply } = answer
    if (reply.status === 'daily_cap_reached') return { kind: 'cap_reached' }
    if (reply.status === 'cooldown_active')
      return { kind: 'cooldown', cooldownSeconds: reply.cooldown_seconds_remaining }
    if (reply.status !== 'granted') return { kind: 'failed', reason: 'Unexpected response. Tap retry.' }

    writeRewardedPlacementState(recordPlacementShown(placementId, readRewardedPlacementState(), Date.now()))
    const remainingToday = Math.max(0, reply.daily_cap - reply.grants_today)
    latest.current.onGranted?.({ coinsCredited: reply.coins_credited, coinsBalanceAfter: reply.coins_balance })
    hold.current = setTimeout(
      () =>
        setState((now) => {
          if (now.kind !== 'granted') return now
          return remainingToday > 0 ? { kind: 'available', remainingToday } : { kind: 'cap_reached' }
        }),
      AD_GRANTED_HOLD_MS,
    )
    return { kind: 'granted', coinsCredited: reply.coins_credited, remainingToday }
  }

  const trigger = () => {
    if (isBusy.current || !enabled || userId === null || !findPlacement(placementId)) return
    const offer = derive()
    // Nobody watches an ad that will not be paid.
    if (offer.kind === 'cooldown' || offer.kind === 'cap_reached') return setState(offer)
    isBusy.current = true
    setState({ kind: 'loading' })
    record('tap')
    run()
      .catch((): RewardedAdState => ({ kind: 'failed', reason: 'Network glitch — try again.' }))
      .then((next) => {
        isBusy.current = false
        setState(next)
      })
  }

  return { state: state.kind === 'available' && userId === null ? { kind: 'needs_account' } : state, trigger }
}
