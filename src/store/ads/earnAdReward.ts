import { type AdMobBridge, type AdShowResult, getAdMobBridge } from './adMobBridge'
import { mayServeRewardedAd } from './adServeConfig'
import {
  type AdVerifyReply,
  unconfirmedAd,
  VERIFICATION_FAILURES,
  verifyRewardedAd,
  type WatchedAd,
} from './verifyRewardedAd'

export const AD_GRANTED_HOLD_MS = 2500

const SHOW_FAILURES: Readonly<Partial<Record<AdShowResult['status'], string>>> = {
  dismissed_before_reward: 'Watch the full video to earn coins.',
  load_failed: "Ad couldn't load — try again.",
  show_failed: "Ad couldn't play — try again.",
}
const AD_UNAVAILABLE = 'Ad unavailable right now.'

type AdOutcome =
  | { readonly kind: 'answered'; readonly reply: AdVerifyReply }
  | { readonly kind: 'failed'; readonly reason: string }
  /** This version of the app shows no ads. */
  | { readonly kind: 'switched_off' }

type AdOptions = {
  /** Omitted for the store's own ad. */
  placementId?: string
  bridge?: AdMobBridge
  /** Called before the reward is requested from the server. */
  onVerifying: () => void
  /** Called when an ad has ended, with its identifier, and when none could be shown. */
  onShown?: (status: AdShowResult['status'] | 'switched_off', transactionId?: string) => void
}

/** Shows an ad and requests its reward. An ad that was watched but not paid is verified again instead. */
export async function earnAdReward(userId: string, options: AdOptions): Promise<AdOutcome> {
  const watchedAd = unconfirmedAd(userId, options.placementId) ?? (await showAd(userId, options))
  if ('kind' in watchedAd) return watchedAd
  options.onVerifying()
  const result = await verifyRewardedAd(userId, watchedAd)
  return result.kind === 'answered' ? result : { kind: 'failed', reason: VERIFICATION_FAILURES[result.kind] }
}

async function showAd(
  userId: string,
  { placementId, bridge = getAdMobBridge(), onShown }: AdOptions,
): Promise<WatchedAd | Exclude<AdOutcome, { kind: 'answered' }>> {
  if (!(await mayServeRewardedAd(placementId))) {
    onShown?.('switched_off')
    return { kind: 'failed', reason: AD_UNAVAILABLE }
  }
  const ad = await bridge.showRewardedAd({ userId })
  if (ad.status === 'bridge_off' || ad.status === 'serve_flow_off') return { kind: 'switched_off' }
  if (ad.status !== 'rewarded') {
    onShown?.(ad.status)
    return { kind: 'failed', reason: SHOW_FAILURES[ad.status] ?? AD_UNAVAILABLE }
  }
  onShown?.(ad.status, ad.transactionId)
  return { transactionId: ad.transactionId, adUnitId: ad.adUnitId, placementId }
}
