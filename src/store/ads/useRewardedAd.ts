import { useEffect, useRef, useState } from 'react'
import { type PlayerIdentity, signedInUserId } from '../../accounts/session/playerIdentity'
import { findPlacement } from '../../economy/catalogues/adPlacements'
import { type AdShowResult, getAdMobBridge } from './adMobBridge'
import { mayServeRewardedAd } from './adServeConfig'
import { readRewardedPlacementState, recordPlacementShown, writeRewardedPlacementState } from './placementCaps'
import { type AdFunnelEvent, recordAdFunnelEvent } from './recordAdFunnelEvent'
import { initialRewardedAdState, type RewardedAdState } from './rewardedAdState'
import { type Cooldown, createPause, type OfferPause, useNextServerDay, useOffer } from './useOffer'
import {
  DEFAULT_AD_COOLDOWN_SECONDS,
  unconfirmedAd,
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
  readonly identity: PlayerIdentity
  /** False while the button is not visible. The offer is then not counted as seen, and no ad can start. */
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

type OfferState = Exclude<RewardedAdState, Cooldown>
type Offer = OfferState | OfferPause<OfferState>

const IN_PROGRESS: readonly Offer['kind'][] = ['loading', 'verifying', 'granted']

/**
 * Returns what a button for rewarded ads offers, based on the coins that this device has already received for ads.
 * During a cooldown, the result is a pause that contains the next offer.
 */
function deviceOffer(placementId: string, onAndroid: boolean): Offer {
  const offer = initialRewardedAdState(placementId, onAndroid)
  if (offer.kind !== 'cooldown') return offer
  const stateAfterCooldown = initialRewardedAdState(placementId, onAndroid, Date.now() + offer.cooldownSeconds * 1000)
  return createPause(
    offer.cooldownSeconds,
    stateAfterCooldown.kind === 'cooldown' ? { kind: 'cap_reached' } : stateAfterCooldown,
  )
}

const offerForRemaining = (remainingToday: number): OfferState =>
  remainingToday > 0 ? { kind: 'available', remainingToday } : { kind: 'cap_reached' }

/** Manages the rewarded ad of one button, from its first appearance to the credited coins. */
export function useRewardedAd(options: RewardedAdOptions): { state: RewardedAdState; trigger: () => void } {
  const { placementId, platformAndroidNative, identity, enabled = true } = options
  const userId = signedInUserId(identity)
  const latestOptions = useRef(options)
  latestOptions.current = options
  const [offer, setOffer] = useState(() => deviceOffer(placementId, platformAndroidNative))
  const state: RewardedAdState = useOffer<OfferState>(offer)
  const isBusy = useRef(false)
  const grantedTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const hasCountedImpression = useRef(false)

  const currentOffer = () => deviceOffer(latestOptions.current.placementId, latestOptions.current.platformAndroidNative)
  useNextServerDay(state.kind === 'cap_reached', () => setOffer(currentOffer()))

  // biome-ignore lint/correctness/useExhaustiveDependencies: the stored ads differ for each player
  useEffect(() => {
    const next = deviceOffer(placementId, platformAndroidNative)
    setOffer((offer) => (IN_PROGRESS.includes(offer.kind) ? offer : next))
  }, [placementId, platformAndroidNative, userId])

  useEffect(() => () => clearTimeout(grantedTimer.current), [])

  const recordStep = (eventKind: string, details: Partial<AdFunnelEvent> = {}) =>
    recordAdFunnelEvent({ placementId, eventKind, platform: platformAndroidNative ? 'android' : 'web', ...details })

  const isOffered = enabled && state.kind === 'available' && userId !== null
  // biome-ignore lint/correctness/useExhaustiveDependencies: the impression is counted only once
  useEffect(() => {
    if (!isOffered || hasCountedImpression.current) return
    hasCountedImpression.current = true
    recordStep('impression')
  }, [isOffered])

  /** Shows an ad. Returns the next state of the offer if the ad was not watched to the end. */
  async function showAd(player: string): Promise<WatchedAd | Offer> {
    if (!(await mayServeRewardedAd(placementId))) {
      recordStep('failed', { metadata: { adapter_status: 'switched_off' } })
      return { kind: 'failed', reason: AD_UNAVAILABLE }
    }
    const adResult = await getAdMobBridge().showRewardedAd({ userId: player })
    if (adResult.status === 'bridge_off' || adResult.status === 'serve_flow_off') return currentOffer()
    if (adResult.status !== 'rewarded') {
      const eventKind = adResult.status === 'dismissed_before_reward' ? 'dismissed' : 'failed'
      recordStep(eventKind, { metadata: { adapter_status: adResult.status } })
      return { kind: 'failed', reason: showFailureText(adResult.status) }
    }
    const { transactionId, adUnitId } = adResult
    recordStep('ad_started', { transactionId })
    return { transactionId, adUnitId, placementId }
  }

  async function earnReward(player: string): Promise<Offer> {
    const watchedAd = unconfirmedAd(player, placementId) ?? (await showAd(player))
    if ('kind' in watchedAd) return watchedAd
    setOffer({ kind: 'verifying' })
    const result = await verifyRewardedAd(player, watchedAd)
    if (result.kind !== 'answered') return { kind: 'failed', reason: VERIFICATION_FAILURES[result.kind] }
    const { reply } = result
    const remainingToday = Math.max(0, reply.daily_cap - reply.grants_today)
    const waitSeconds = reply.cooldown_seconds_remaining
    if (reply.status === 'daily_cap_reached') return { kind: 'cap_reached' }
    if (reply.status === 'cooldown_active')
      return createPause(waitSeconds ?? DEFAULT_AD_COOLDOWN_SECONDS, offerForRemaining(remainingToday))
    if (reply.status !== 'granted') return { kind: 'failed', reason: 'Unexpected response. Tap retry.' }

    writeRewardedPlacementState(recordPlacementShown(placementId, readRewardedPlacementState(), Date.now()))
    latestOptions.current.onGranted?.({ coinsCredited: reply.coins_credited, coinsBalanceAfter: reply.coins_balance })
    const nextAdOffer = offerForRemaining(remainingToday)
    const next = remainingToday > 0 && waitSeconds ? createPause(waitSeconds, nextAdOffer) : nextAdOffer
    grantedTimer.current = setTimeout(
      () => setOffer((offer) => (offer.kind === 'granted' ? next : offer)),
      AD_GRANTED_HOLD_MS,
    )
    return { kind: 'granted', coinsCredited: reply.coins_credited, remainingToday }
  }

  const trigger = () => {
    if (isBusy.current || !enabled || userId === null || !findPlacement(placementId)) return
    const knownOffer = currentOffer()
    // No ad is shown if the payouts recorded on this device already rule out another reward.
    if (knownOffer.kind === 'pause' || knownOffer.kind === 'cap_reached') return setOffer(knownOffer)
    isBusy.current = true
    setOffer({ kind: 'loading' })
    recordStep('tap')
    earnReward(userId)
      .catch((): Offer => ({ kind: 'failed', reason: 'Network glitch — try again.' }))
      .then((next) => {
        isBusy.current = false
        setOffer(next)
      })
  }

  if (state.kind !== 'available' || identity.kind === 'member') return { state, trigger }
  return { state: { kind: identity.kind === 'guest' ? 'needs_account' : 'loading' }, trigger }
}
