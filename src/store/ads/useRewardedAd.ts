import { useEffect, useRef, useState } from 'react'
import { type PlayerIdentity, signedInUserId } from '../../accounts/session/playerIdentity'
import { findPlacement } from '../../economy/catalogues/adPlacements'
import type { AdShowResult } from './adMobBridge'
import { AD_GRANTED_HOLD_MS, earnAdReward } from './earnAdReward'
import { readRewardedPlacementState, recordPlacementShown, writeRewardedPlacementState } from './placementCaps'
import { type AdFunnelEvent, recordAdFunnelEvent } from './recordAdFunnelEvent'
import { initialRewardedAdState, type RewardedAdState } from './rewardedAdState'
import { type Cooldown, createPause, type OfferPause, useNextServerDay, useOffer } from './useOffer'
import { DEFAULT_AD_COOLDOWN_SECONDS, unconfirmedAd } from './verifyRewardedAd'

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

  // The app may have been closed before the server confirmed an ad. It is paid now, without a tap.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the ad is verified once, when the button appears
  useEffect(() => {
    if (isOffered && !isBusy.current && unconfirmedAd(userId, placementId)) startEarning(userId)
  }, [isOffered])

  function recordShownAd(status: AdShowResult['status'] | 'switched_off', transactionId?: string) {
    if (status === 'rewarded') return recordStep('ad_started', { transactionId })
    recordStep(status === 'dismissed_before_reward' ? 'dismissed' : 'failed', { metadata: { adapter_status: status } })
  }

  async function earnReward(player: string): Promise<Offer> {
    const onVerifying = () => setOffer({ kind: 'verifying' })
    const outcome = await earnAdReward(player, { placementId, onVerifying, onShown: recordShownAd })
    // Another player may have signed in since the ad started.
    if (signedInUserId(latestOptions.current.identity) !== player) return currentOffer()
    if (outcome.kind === 'failed') return outcome
    if (outcome.kind === 'switched_off') return currentOffer()
    const { reply } = outcome
    const remainingToday = Math.max(0, reply.daily_cap - reply.grants_today)
    const waitSeconds = reply.cooldown_seconds_remaining
    if (reply.status === 'daily_cap_reached') return { kind: 'cap_reached' }
    if (reply.status === 'cooldown_active')
      return createPause(waitSeconds ?? DEFAULT_AD_COOLDOWN_SECONDS, offerForRemaining(remainingToday))
    if (reply.status !== 'granted') return { kind: 'failed', reason: 'Unexpected response. Tap retry.' }

    // An ad of an earlier day, whose payment was not confirmed then, does not count today.
    if (reply.grants_today > 0)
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
    recordStep('tap')
    startEarning(userId)
  }

  function startEarning(player: string) {
    isBusy.current = true
    setOffer({ kind: 'loading' })
    earnReward(player)
      .catch((): Offer => ({ kind: 'failed', reason: 'Network glitch — try again.' }))
      .then((next) => {
        isBusy.current = false
        setOffer(next)
      })
  }

  if (state.kind !== 'available' || identity.kind === 'member') return { state, trigger }
  return { state: { kind: identity.kind === 'guest' ? 'needs_account' : 'loading' }, trigger }
}
