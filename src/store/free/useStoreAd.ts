import { useEffect, useRef, useState } from 'react'
import * as v from 'valibot'
import { hashAccountId } from '../../accounts/session/hashAccountId'
import { signedInUserId } from '../../accounts/session/playerIdentity'
import type { PlayerWallet } from '../../economy/wallet/usePlayerWallet'
import { APP_VERSION } from '../../shell/analytics/appVersion'
import { appPlatform, emitAdGrant } from '../../shell/analytics/marketingEvents'
import { isNativeOrProofNative } from '../../shell/device/bridge'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { createLocalRecord } from '../../shell/storage/localRecord'
import type { AdMobBridge } from '../ads/adMobBridge'
import { AD_GRANTED_HOLD_MS, earnAdReward } from '../ads/earnAdReward'
import { utcDayKey } from '../ads/placementCaps'
import { type Cooldown, type OfferPause, useNextServerDay, useOffer } from '../ads/useOffer'
import { type AdVerifyReply, DEFAULT_AD_COOLDOWN_SECONDS, unconfirmedAd } from '../ads/verifyRewardedAd'
import { STORE_AD_DAILY_CAP, type WatchEarnCardState } from './watchEarnState'

type OfferState = Exclude<WatchEarnCardState, Cooldown>
type Offer = OfferState | OfferPause<OfferState>

/**
 * The server's last response about this player's ads. It is stored, so that a player who returns to the store is not
 * offered an ad that the server would not pay.
 */
const lastServerReply = createLocalRecord({
  key: 'velmora304.storeAd.v1',
  schema: v.object({
    /** Hash of the account id. */
    owner: v.string(),
    /** The server's date to which the counters belong. */
    dayKey: v.string(),
    grantsToday: v.number(),
    dailyCap: v.number(),
    /** Until this time, the server pays for no other ad. */
    untilMs: v.number(),
  }),
  initial: () => ({ owner: '', dayKey: '', grantsToday: 0, dailyCap: STORE_AD_DAILY_CAP, untilMs: 0 }),
})

const FIRST_OFFER: Offer = { kind: 'available', grantsToday: 0, dailyCap: STORE_AD_DAILY_CAP }

function offerFor(userId: string | null): Offer {
  const { owner, dayKey, grantsToday: paidToday, dailyCap, untilMs } = lastServerReply.read()
  const today = utcDayKey(Date.now())
  if (userId === null || owner !== hashAccountId(userId) || dayKey > today) return FIRST_OFFER
  const grantsToday = dayKey === today ? paidToday : 0
  if (grantsToday >= dailyCap) return { kind: 'cap_reached', dailyCap }
  const next: OfferState = { kind: 'available', grantsToday, dailyCap }
  // The cooldown between two ads continues after midnight.
  return untilMs > Date.now() ? { kind: 'pause', untilMs, next } : next
}

function saveServerReply(userId: string, reply: AdVerifyReply): void {
  const { status, grants_today: grantsToday, daily_cap: dailyCap, cooldown_seconds_remaining: cooldownSeconds } = reply
  const waitSeconds = cooldownSeconds ?? (status === 'cooldown_active' ? DEFAULT_AD_COOLDOWN_SECONDS : 0)
  lastServerReply.write({
    owner: hashAccountId(userId),
    dayKey: utcDayKey(Date.now()),
    grantsToday: status === 'daily_cap_reached' ? dailyCap : grantsToday,
    dailyCap,
    untilMs: Date.now() + waitSeconds * 1000,
  })
}

function canWatchInStore(bridge: AdMobBridge, userId: string | null): boolean {
  const areAdsEnabled = ['admob_rewarded_native_bridge', 'admob_rewarded_serve_flow'].every(isFeatureEnabled)
  return areAdsEnabled && bridge.isUsable('rewarded') && userId !== null
}

type StoreAd = {
  readonly state: WatchEarnCardState
  /** Absent if no ad can be watched. */
  readonly watchRewardedAd?: () => void
}

/** Manages the rewarded ad on the store page. Only the server counts how many of these ads it has paid for today. */
export function useStoreAd(bridge: AdMobBridge, wallet: PlayerWallet): StoreAd {
  const { identity } = wallet
  const userId = signedInUserId(identity)
  const canWatchAd = canWatchInStore(bridge, userId)
  const [offer, setOffer] = useState(() => offerFor(userId))
  const currentPlayerId = useRef(userId)
  const isBusy = useRef(false)
  const grantedTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const currentOffer: WatchEarnCardState = useOffer<OfferState>(offer)
  const hasCountOfToday =
    currentOffer.kind === 'cap_reached' ||
    currentOffer.kind === 'cooldown' ||
    (currentOffer.kind === 'available' && currentOffer.grantsToday > 0)
  useNextServerDay(hasCountOfToday, () => setOffer(offerFor(userId)))

  // biome-ignore lint/correctness/useExhaustiveDependencies: an ad is verified once for each player
  useEffect(() => {
    currentPlayerId.current = userId
    isBusy.current = false
    if (canWatchAd) setOffer(offerFor(userId))
    // The app may have been closed before the server confirmed an ad. It is paid now, without a tap.
    if (canWatchAd && userId && unconfirmedAd(userId)) watchRewardedAd()
    return () => clearTimeout(grantedTimer.current)
  }, [canWatchAd, userId])

  function applyReply(reply: AdVerifyReply, player: string): Offer {
    const { status, coins_credited: coinsCredited, grants_today: grantsToday, daily_cap: dailyCap } = reply
    if (status !== 'granted' && status !== 'daily_cap_reached' && status !== 'cooldown_active')
      return { kind: 'failed', reason: `Verification: ${reply.reason || status}.` }
    saveServerReply(player, reply)
    if (status !== 'granted') return offerFor(player)

    emitAdGrant({
      ad_kind: 'rewarded',
      coins_granted: coinsCredited,
      platform: appPlatform(),
      app_version: APP_VERSION,
      user_state: 'signed_in',
    })
    if (reply.coins_balance !== null) wallet.applyServerWallet({ coins: reply.coins_balance })
    wallet.retry()
    grantedTimer.current = setTimeout(
      () => setOffer((offer) => (offer.kind === 'granted' ? offerFor(player) : offer)),
      AD_GRANTED_HOLD_MS,
    )
    return { kind: 'granted', coinsCredited, grantsToday, dailyCap }
  }

  async function earnReward(player: string): Promise<Offer> {
    const onVerifying = () => {
      if (currentPlayerId.current === player) setOffer({ kind: 'verifying' })
    }
    const outcome = await earnAdReward(player, { bridge, onVerifying })
    if (outcome.kind === 'answered') return applyReply(outcome.reply, player)
    return outcome.kind === 'failed' ? outcome : { kind: 'coming_soon' }
  }

  function watchRewardedAd() {
    if (isBusy.current || userId === null) return
    isBusy.current = true
    setOffer({ kind: 'loading' })
    earnReward(userId)
      .catch((): Offer => ({ kind: 'failed', reason: 'Something went wrong. Tap retry.' }))
      .then((next) => {
        // Another player may have signed in since the ad started.
        if (currentPlayerId.current !== userId) return
        isBusy.current = false
        setOffer(next)
      })
  }

  if (canWatchAd) return { state: currentOffer, watchRewardedAd }
  return { state: { kind: isNativeOrProofNative() ? 'coming_soon' : 'native_only' } }
}
