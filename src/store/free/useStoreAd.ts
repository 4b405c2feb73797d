import { useEffect, useRef, useState } from 'react'
import { memberId } from '../../accounts/session/whoPlays'
import type { PlayerWallet } from '../../economy/wallet/usePlayerWallet'
import { APP_VERSION } from '../../shell/analytics/appVersion'
import { appPlatform, emitAdGrant } from '../../shell/analytics/marketingEvents'
import { isNativeOrProofNative } from '../../shell/device/bridge'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import type { AdMobBridge } from '../ads/adMobBridge'
import { mayServeRewardedAd } from '../ads/adServeConfig'
import { type Cooldown, type Pause, pauseFor, useOffer } from '../ads/useOffer'
import { AD_GRANTED_HOLD_MS, AD_UNAVAILABLE, showFailureText } from '../ads/useRewardedAd'
import {
  type AdVerifyReply,
  DEFAULT_AD_COOLDOWN_SECONDS,
  unansweredAd,
  VERIFICATION_FAILURES,
  verifyRewardedAd,
  type WatchedAd,
} from '../ads/verifyRewardedAd'
import { STORE_AD_DAILY_CAP, type WatchEarnCardState } from './watchEarnState'

type Step = Exclude<WatchEarnCardState, Cooldown>
type Offer = Step | Pause<Step>

const FIRST_OFFER: Offer = { kind: 'available', grantsToday: 0, dailyCap: STORE_AD_DAILY_CAP }

/** Until when no ad of a player is paid: whoever leaves the store and comes back must not watch one for nothing. */
const unpaid = new Map<string, { readonly untilMs: number; readonly offer: Offer }>()

function offerOnArrival(userId: string | null): Offer {
  const known = userId === null ? undefined : unpaid.get(userId)
  return known && known.untilMs > Date.now() ? known.offer : FIRST_OFFER
}

const nextUtcMidnight = () => new Date().setUTCHours(24, 0, 0, 0)

/** What is offered next, once the player has read what the server paid or why it did not. */
function offerAfter(reply: AdVerifyReply): Offer {
  const { status, grants_today: grantsToday, daily_cap: dailyCap, cooldown_seconds_remaining: waitSeconds } = reply
  if (status === 'daily_cap_reached' || grantsToday >= dailyCap) return { kind: 'cap_reached', dailyCap }
  const next: Step = { kind: 'available', grantsToday, dailyCap }
  if (status === 'cooldown_active') return pauseFor(waitSeconds ?? DEFAULT_AD_COOLDOWN_SECONDS, next)
  return waitSeconds ? pauseFor(waitSeconds, next) : next
}

function canWatchInStore(bridge: AdMobBridge, userId: string | null): boolean {
  const isServed = ['admob_rewarded_native_bridge', 'admob_rewarded_serve_flow'].every(isFeatureEnabled)
  return isServed && bridge.isUsable('rewarded') && userId !== null
}

type StoreAd = {
  readonly state: WatchEarnCardState
  /** None where nothing can be watched. */
  readonly watchRewardedAd?: () => void
}

/** The store's own rewarded ad. It belongs to no placement: the server alone counts it. */
export function useStoreAd(bridge: AdMobBridge, wallet: PlayerWallet): StoreAd {
  const { who } = wallet
  const userId = memberId(who)
  const isAllowed = canWatchInStore(bridge, userId)
  const [offer, setOffer] = useState(() => offerOnArrival(userId))
  const watcher = useRef(userId)
  const isBusy = useRef(false)
  const hold = useRef<ReturnType<typeof setTimeout>>(undefined)
  const shown: WatchEarnCardState = useOffer<Step>(offer)

  useEffect(() => {
    watcher.current = userId
    isBusy.current = false
    if (isAllowed) setOffer(offerOnArrival(userId))
    return () => clearTimeout(hold.current)
  }, [isAllowed, userId])

  function take(reply: AdVerifyReply, player: string): Offer {
    const { status, coins_credited: coinsCredited, grants_today: grantsToday, daily_cap: dailyCap } = reply
    if (status !== 'granted' && status !== 'daily_cap_reached' && status !== 'cooldown_active')
      return { kind: 'failed', reason: `Verification: ${reply.reason || status}.` }
    const next = offerAfter(reply)
    if (next.kind === 'pause') unpaid.set(player, { untilMs: next.untilMs, offer: next })
    if (next.kind === 'cap_reached') unpaid.set(player, { untilMs: nextUtcMidnight(), offer: next })
    if (status !== 'granted') return next

    emitAdGrant({
      ad_kind: 'rewarded',
      coins_granted: coinsCredited,
      platform: appPlatform(),
      app_version: APP_VERSION,
      user_state: 'signed_in',
    })
    if (reply.coins_balance !== null) wallet.applyServerWallet({ coins: reply.coins_balance })
    wallet.retry()
    hold.current = setTimeout(() => setOffer((now) => (now.kind === 'granted' ? next : now)), AD_GRANTED_HOLD_MS)
    return { kind: 'granted', coinsCredited, grantsToday, dailyCap }
  }

  /** Shows an ad. Answers what is offered instead when it was not watched to its end. */
  async function show(player: string): Promise<WatchedAd | Offer> {
    if (!(await mayServeRewardedAd())) return { kind: 'failed', reason: AD_UNAVAILABLE }
    const ad = await bridge.showRewardedAd({ userId: player })
    if (ad.status === 'bridge_off' || ad.status === 'serve_flow_off') return { kind: 'coming_soon' }
    if (ad.status !== 'rewarded') return { kind: 'failed', reason: showFailureText(ad.status) }
    return { transactionId: ad.transactionId, adUnitId: ad.adUnitId }
  }

  async function run(player: string): Promise<Offer> {
    const watched = unansweredAd(player) ?? (await show(player))
    if ('kind' in watched) return watched
    if (watcher.current === player) setOffer({ kind: 'verifying' })
    const answer = await verifyRewardedAd(player, watched)
    if (answer.kind !== 'answered') return { kind: 'failed', reason: VERIFICATION_FAILURES[answer.kind] }
    return take(answer.reply, player)
  }

  function watchRewardedAd() {
    if (isBusy.current || userId === null) return
    isBusy.current = true
    setOffer({ kind: 'loading' })
    run(userId)
      .catch((): Offer => ({ kind: 'failed', reason: 'Something went wrong. Tap retry.' }))
      .then((next) => {
        // Another player may have signed in meanwhile.
        if (watcher.current !== userId) return
        isBusy.current = false
        setOffer(next)
      })
  }

  if (isAllowed) return { state: shown, watchRewardedAd }
  return { state: { kind: isNativeOrProofNative() ? 'coming_soon' : 'native_only' } }
}
