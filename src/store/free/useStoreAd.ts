import { useEffect, useRef, useState } from 'react'
import * as v from 'valibot'
import { accountMark } from '../../accounts/session/accountMark'
import { memberId } from '../../accounts/session/whoPlays'
import type { PlayerWallet } from '../../economy/wallet/usePlayerWallet'
import { APP_VERSION } from '../../shell/analytics/appVersion'
import { appPlatform, emitAdGrant } from '../../shell/analytics/marketingEvents'
import { isNativeOrProofNative } from '../../shell/device/bridge'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { createLocalRecord } from '../../shell/storage/localRecord'
import type { AdMobBridge } from '../ads/adMobBridge'
import { mayServeRewardedAd } from '../ads/adServeConfig'
import { utcDayKey } from '../ads/placementCaps'
import { type Cooldown, type Pause, useNextServerDay, useOffer } from '../ads/useOffer'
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

/**
 * The server's last response about this player's ads. It is stored, so that a player who returns to the store is not
 * offered an ad that the server would not pay.
 */
const lastWord = createLocalRecord({
  key: 'velmora304.storeAd.v1',
  schema: v.object({
    /** Hash of the account id. */
    owner: v.string(),
    /** The server's date to which the counters belong. */
    dayKey: v.string(),
    grantsToday: v.number(),
    dailyCap: v.number(),
    /** Time until which the server pays for no ad. */
    untilMs: v.number(),
  }),
  initial: () => ({ owner: '', dayKey: '', grantsToday: 0, dailyCap: STORE_AD_DAILY_CAP, untilMs: 0 }),
})

const FIRST_OFFER: Offer = { kind: 'available', grantsToday: 0, dailyCap: STORE_AD_DAILY_CAP }

function offerTo(userId: string | null): Offer {
  const { owner, dayKey, grantsToday: paid, dailyCap, untilMs } = lastWord.read()
  const today = utcDayKey(Date.now())
  if (userId === null || owner !== accountMark(userId) || dayKey > today) return FIRST_OFFER
  const grantsToday = dayKey === today ? paid : 0
  if (grantsToday >= dailyCap) return { kind: 'cap_reached', dailyCap }
  const next: Step = { kind: 'available', grantsToday, dailyCap }
  // The cooldown between two ads continues after midnight.
  return untilMs > Date.now() ? { kind: 'pause', untilMs, next } : next
}

function keepWord(userId: string, reply: AdVerifyReply): void {
  const { status, grants_today: grantsToday, daily_cap: dailyCap, cooldown_seconds_remaining: told } = reply
  const waitSeconds = told ?? (status === 'cooldown_active' ? DEFAULT_AD_COOLDOWN_SECONDS : 0)
  lastWord.write({
    owner: accountMark(userId),
    dayKey: utcDayKey(Date.now()),
    grantsToday: status === 'daily_cap_reached' ? dailyCap : grantsToday,
    dailyCap,
    untilMs: Date.now() + waitSeconds * 1000,
  })
}

function canWatchInStore(bridge: AdMobBridge, userId: string | null): boolean {
  const isServed = ['admob_rewarded_native_bridge', 'admob_rewarded_serve_flow'].every(isFeatureEnabled)
  return isServed && bridge.isUsable('rewarded') && userId !== null
}

type StoreAd = {
  readonly state: WatchEarnCardState
  /** Absent if no ad can be watched. */
  readonly watchRewardedAd?: () => void
}

/** The rewarded ad on the store page. It has no placement, so only the server counts it. */
export function useStoreAd(bridge: AdMobBridge, wallet: PlayerWallet): StoreAd {
  const { who } = wallet
  const userId = memberId(who)
  const isAllowed = canWatchInStore(bridge, userId)
  const [offer, setOffer] = useState(() => offerTo(userId))
  const watcher = useRef(userId)
  const isBusy = useRef(false)
  const hold = useRef<ReturnType<typeof setTimeout>>(undefined)
  const shown: WatchEarnCardState = useOffer<Step>(offer)
  const hasCountOfToday =
    shown.kind === 'cap_reached' || shown.kind === 'cooldown' || (shown.kind === 'available' && shown.grantsToday > 0)
  useNextServerDay(hasCountOfToday, () => setOffer(offerTo(userId)))

  useEffect(() => {
    watcher.current = userId
    isBusy.current = false
    if (isAllowed) setOffer(offerTo(userId))
    return () => clearTimeout(hold.current)
  }, [isAllowed, userId])

  function take(reply: AdVerifyReply, player: string): Offer {
    const { status, coins_credited: coinsCredited, grants_today: grantsToday, daily_cap: dailyCap } = reply
    if (status !== 'granted' && status !== 'daily_cap_reached' && status !== 'cooldown_active')
      return { kind: 'failed', reason: `Verification: ${reply.reason || status}.` }
    keepWord(player, reply)
    if (status !== 'granted') return offerTo(player)

    emitAdGrant({
      ad_kind: 'rewarded',
      coins_granted: coinsCredited,
      platform: appPlatform(),
      app_version: APP_VERSION,
      user_state: 'signed_in',
    })
    if (reply.coins_balance !== null) wallet.applyServerWallet({ coins: reply.coins_balance })
    wallet.retry()
    hold.current = setTimeout(
      () => setOffer((offer) => (offer.kind === 'granted' ? offerTo(player) : offer)),
      AD_GRANTED_HOLD_MS,
    )
    return { kind: 'granted', coinsCredited, grantsToday, dailyCap }
  }

  /** Shows an ad. Returns the next state of the offer if the ad was not watched to the end. */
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
        // Another player may have signed in since the ad started.
        if (watcher.current !== userId) return
        isBusy.current = false
        setOffer(next)
      })
  }

  if (isAllowed) return { state: shown, watchRewardedAd }
  return { state: { kind: isNativeOrProofNative() ? 'coming_soon' : 'native_only' } }
}
