import { useEffect, useRef, useState } from 'react'
import { memberId, type WhoPlays } from '../../accounts/session/whoPlays'
import { findPlacement } from '../../economy/catalogues/adPlacements'
import { type AdShowResult, getAdMobBridge } from './adMobBridge'
import { mayServeRewardedAd } from './adServeConfig'
import { readRewardedPlacementState, recordPlacementShown, writeRewardedPlacementState } from './placementCaps'
import { type AdFunnelEvent, recordAdFunnelEvent } from './recordAdFunnelEvent'
import { initialRewardedAdState, type RewardedAdState } from './rewardedAdState'
import { type Cooldown, type Pause, pauseFor, useNextServerDay, useOffer } from './useOffer'
import {
  DEFAULT_AD_COOLDOWN_SECONDS,
  unansweredAd,
  VERIFICATION_FAILURES,
  verifyRewardedAd,
  type WatchedAd,
} from './verifyRewardedAd'

export const AD_GRANTED_HOLD_MS = 2500

export interface RewardedGrant {
  readonly coinsCredited: number
  readonly coinsBalanceAfter: number | null
}

export interface RewardedAdOptions {
  readonly placementId: string
  readonly platformAndroidNative: boolean
  readonly who: WhoPlays
  /** False while the placement's button is not visible. No impression is counted then, and no ad is shown. */
  readonly enabled?: boolean
  readonly onGranted?: (grant: RewardedGrant) => void
}

const SHOW_FAILURES: Readonly<Partial<Record<AdShowResult['status'], string>>> = {
  dismissed_before_reward: 'Watch the full video to earn coins.',
  load_failed: "Ad couldn't load — try again.",
  show_failed: "Ad couldn't play — try again.",
}

export const AD_UNAVAILABLE = 'Ad unavailable right now.'

/** Returns the error text for an ad that ended without a reward. */
export const showFailureText = (status: AdShowResult['status']): string => SHOW_FAILURES[status] ?? AD_UNAVAILABLE

type Step = Exclude<RewardedAdState, Cooldown>
type Offer = Step | Pause<Step>

const UNDER_WAY: readonly Offer['kind'][] = ['loading', 'verifying', 'granted']

/**
 * Returns the state of an offer, based on the earlier payouts on this device. During a cooldown, returns a pause that
 * ends with the offer.
 */
function deviceOffer(placementId: string, onAndroid: boolean): Offer {
  const offer = initialRewardedAdState(placementId, onAndroid)
  if (offer.kind !== 'cooldown') return offer
  const later = initialRewardedAdState(placementId, onAndroid, Date.now() + offer.cooldownSeconds * 1000)
  return pauseFor(offer.cooldownSeconds, later.kind === 'cooldown' ? { kind: 'cap_reached' } : later)
}

const offerWith = (remainingToday: number): Step =>
  remainingToday > 0 ? { kind: 'available', remainingToday } : { kind: 'cap_reached' }

/** Manages the offer of one placement, from the first impression to the credited coins. */
export function useRewardedAd(options: RewardedAdOptions): { state: RewardedAdState; trigger: () => void } {
  const { placementId, platformAndroidNative, who, enabled = true } = options
  const userId = memberId(who)
  const latest = useRef(options)
  latest.current = options
  const [offer, setOffer] = useState(() => deviceOffer(placementId, platformAndroidNative))
  const state: RewardedAdState = useOffer<Step>(offer)
  const isBusy = useRef(false)
  const hold = useRef<ReturnType<typeof setTimeout>>(undefined)
  const hasCountedImpression = useRef(false)

  const derive = () => deviceOffer(latest.current.placementId, latest.current.platformAndroidNative)
  useNextServerDay(state.kind === 'cap_reached', () => setOffer(derive()))

  // biome-ignore lint/correctness/useExhaustiveDependencies: the stored ads differ for each player
  useEffect(() => {
    const next = deviceOffer(placementId, platformAndroidNative)
    setOffer((offer) => (UNDER_WAY.includes(offer.kind) ? offer : next))
  }, [placementId, platformAndroidNative, userId])

  useEffect(() => () => clearTimeout(hold.current), [])

  const record = (eventKind: string, details: Partial<AdFunnelEvent> = {}) =>
    recordAdFunnelEvent({ placementId, eventKind, platform: platformAndroidNative ? 'android' : 'web', ...details })

  const isOffered = enabled && state.kind === 'available' && userId !== null
  // biome-ignore lint/correctness/useExhaustiveDependencies: the impression is counted only once
  useEffect(() => {
    if (!isOffered || hasCountedImpression.current) return
    hasCountedImpression.current = true
    record('impression')
  }, [isOffered])

  /** Shows an ad. Returns the next state of the offer if the ad was not watched to the end. */
  async function show(player: string): Promise<WatchedAd | Offer> {
    if (!(await mayServeRewardedAd(placementId))) {
      record('failed', { metadata: { adapter_status: 'switched_off' } })
      return { kind: 'failed', reason: AD_UNAVAILABLE }
    }
    const shown = await getAdMobBridge().showRewardedAd({ userId: player })
    if (shown.status === 'bridge_off' || shown.status === 'serve_flow_off') return derive()
    if (shown.status !== 'rewarded') {
      const eventKind = shown.status === 'dismissed_before_reward' ? 'dismissed' : 'failed'
      record(eventKind, { metadata: { adapter_status: shown.status } })
      return { kind: 'failed', reason: showFailureText(shown.status) }
    }
    const { transactionId, adUnitId } = shown
    record('ad_started', { transactionId })
    return { transactionId, adUnitId, placementId }
  }

  async function run(player: string): Promise<Offer> {
    const watched = unansweredAd(player, placementId) ?? (await show(player))
    if ('kind' in watched) return watched
    setOffer({ kind: 'verifying' })
    const answer = await verifyRewardedAd(player, watched)
    if (answer.kind !== 'answered') return { kind: 'failed', reason: VERIFICATION_FAILURES[answer.kind] }
    const { reply } = answer
    const remainingToday = Math.max(0, reply.daily_cap - reply.grants_today)
    const waitSeconds = reply.cooldown_seconds_remaining
    if (reply.status === 'daily_cap_reached') return { kind: 'cap_reached' }
    if (reply.status === 'cooldown_active')
      return pauseFor(waitSeconds ?? DEFAULT_AD_COOLDOWN_SECONDS, offerWith(remainingToday))
    if (reply.status !== 'granted') return { kind: 'failed', reason: 'Unexpected response. Tap retry.' }

    writeRewardedPlacementState(recordPlacementShown(placementId, readRewardedPlacementState(), Date.now()))
    latest.current.onGranted?.({ coinsCredited: reply.coins_credited, coinsBalanceAfter: reply.coins_balance })
    const offered = offerWith(remainingToday)
    const next = remainingToday > 0 && waitSeconds ? pauseFor(waitSeconds, offered) : offered
    hold.current = setTimeout(() => setOffer((offer) => (offer.kind === 'granted' ? next : offer)), AD_GRANTED_HOLD_MS)
    return { kind: 'granted', coinsCredited: reply.coins_credited, remainingToday }
  }

  const trigger = () => {
    if (isBusy.current || !enabled || userId === null || !findPlacement(placementId)) return
    const known = derive()
    // The device's own record may already show that another ad would not be paid.
    if (known.kind === 'pause' || known.kind === 'cap_reached') return setOffer(known)
    isBusy.current = true
    setOffer({ kind: 'loading' })
    record('tap')
    run(userId)
      .catch((): Offer => ({ kind: 'failed', reason: 'Network glitch — try again.' }))
      .then((next) => {
        isBusy.current = false
        setOffer(next)
      })
  }

  if (state.kind !== 'available' || who.kind === 'member') return { state, trigger }
  return { state: { kind: who.kind === 'guest' ? 'needs_account' : 'loading' }, trigger }
}
