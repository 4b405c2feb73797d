import { isRecord } from '../../shell/backend/isRecord'
import { withTimeout } from '../../shell/backend/withTimeout'
import { getNativePlatform } from '../../shell/device/bridge'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { thrownMessage } from '../../shell/texts/thrownMessage'
import {
  type AdPlugin,
  type AdReward,
  DISMISSED_EVENT,
  listenForUncoveredPage,
  PHONE_AD_PLUGIN,
  REWARD_EVENT,
  SHOW_FAILED_EVENT,
} from './adPlugin'
import { type AdKind, areTestAds, resolveAdUnitId } from './adSettings'

export type AdInitResult =
  | { readonly status: 'initialized' }
  | { readonly status: 'bridge_off' | 'unavailable' | 'consent_required'; readonly reason: string }

export type AdShowResult =
  | {
      readonly status: 'rewarded'
      readonly transactionId: string
      readonly amount: number
      /** The reward type reported by the ad network. */
      readonly currency: string
      readonly adUnitId: string
    }
  | { readonly status: 'dismissed_before_reward' | 'serve_flow_off' }
  | { readonly status: 'load_failed' | 'show_failed' | 'unavailable' | 'bridge_off'; readonly reason: string }

export type InterstitialShowResult =
  | { readonly status: 'shown' | 'serve_flow_off' }
  | { readonly status: 'load_failed' | 'show_failed' | 'bridge_off'; readonly reason: string }

/** Timeout for each request to the ad network before an ad is visible. */
const AD_LOAD_TIMEOUT_MS = 30_000
/** Timeout for loading a full-screen ad between matches. It is short, because the next match may start soon. */
const INTERSTITIAL_LOAD_TIMEOUT_MS = 8000
/** Longer than any ad video. If the player can touch the page after this time, the ad or consent form is closed. */
const MAX_AD_MS = 180_000
/** How long to wait for the reward event, which can arrive shortly after the event that closes the video. */
const REWARD_GRACE_MS = 500

type FlagReader = () => boolean

export interface AdMobBridgeDependencies {
  readonly platform: 'web' | 'android' | 'ios'
  readonly plugin: AdPlugin | null
  readonly listenForUncoveredPage: typeof listenForUncoveredPage
  /** Feature flags. They are functions, because a flag can change at any time. */
  readonly rewardedBridge: FlagReader
  readonly rewardedServeFlow: FlagReader
  readonly interstitialBridge: FlagReader
  readonly interstitialServeFlow: FlagReader
  readonly rewardedAdUnitId: string
  readonly interstitialAdUnitId: string
  readonly isTesting: boolean
}

/** Returns a short text for diagnostics, which is never shown to players. */
function adErrorText(error: unknown, fallback: string): string {
  const text = error instanceof Error ? error.message : error
  return typeof text === 'string' ? text.slice(0, 96) : fallback
}

function makeAdTransactionId(user: string, adUnitId: string): string {
  return `cl:${user.slice(0, 8)}:${adUnitId.slice(-10)}:${Date.now().toString(36)}`
}

function parseReward(value: unknown): AdReward | null {
  if (typeof value !== 'object' || value === null || !('type' in value) || !('amount' in value)) return null
  const { type, amount } = value
  return typeof type === 'string' && typeof amount === 'number' ? { type, amount } : null
}

/**
 * Waits until an ad or consent form is closed, which the plugin does not always report. After `MAX_AD_MS`, a touch on
 * the page also ends the waiting, because an open ad would cover the page.
 */
async function waitUntilClosed<T>(closedPromise: PromiseLike<T>): Promise<T> {
  const startedAtMs = Date.now()
  const abortController = new AbortController()
  const pageTouched = new Promise<never>((_, reject) => {
    const handleTouch = () => {
      if (Date.now() - startedAtMs < MAX_AD_MS) return
      // Waits a little longer, because the plugin's own event may arrive shortly after the touch.
      setTimeout(() => reject(new Error('no_word_of_the_end')), 2 * REWARD_GRACE_MS)
    }
    window.addEventListener('pointerdown', handleTouch, { capture: true, signal: abortController.signal })
  })
  try {
    return await Promise.race([closedPromise, pageTouched])
  } finally {
    abortController.abort()
  }
}

/**
 * An ad or consent form covers the whole screen, so it must not appear after the player has left the page that requested
 * it, for example for the next match.
 */
const isPageOpen = (path: string) => window.location.pathname === path
const PAGE_LEFT = 'page_left'

/** Returns why a required consent is missing, or `null` if none is missing. */
async function missingConsentReason(plugin: AdPlugin, path: string): Promise<string | null> {
  if (!plugin.requestConsentInfo) return null
  try {
    const { status, isConsentFormAvailable } = await withTimeout(AD_LOAD_TIMEOUT_MS, plugin.requestConsentInfo())
    if (status !== 'REQUIRED') return null
    if (!isConsentFormAvailable || !plugin.showConsentForm) return 'consent_form_missing'
    if (!isPageOpen(path)) return PAGE_LEFT
  } catch (error) {
    return adErrorText(error, 'consent_query_failed')
  }
  try {
    await waitUntilClosed(plugin.showConsentForm())
    return null
  } catch (error) {
    return adErrorText(error, 'consent_form_show_failed')
  }
}

/** The only module that calls the advertising plugin. Errors are returned as results; no method throws. */
export class AdMobBridge {
  private readonly dependencies: AdMobBridgeDependencies
  private hasInitialized = false

  constructor(dependencies: Partial<AdMobBridgeDependencies> = {}) {
    this.dependencies = {
      platform: getNativePlatform(),
      plugin: PHONE_AD_PLUGIN,
      listenForUncoveredPage,
      rewardedBridge: () => isFeatureEnabled('admob_rewarded_native_bridge'),
      rewardedServeFlow: () => isFeatureEnabled('admob_rewarded_serve_flow'),
      interstitialBridge: () => isFeatureEnabled('admob_interstitial_native_bridge'),
      interstitialServeFlow: () => isFeatureEnabled('admob_interstitial_serve_flow'),
      rewardedAdUnitId: resolveAdUnitId('rewarded'),
      interstitialAdUnitId: resolveAdUnitId('interstitial'),
      isTesting: areTestAds(),
      ...dependencies,
    }
  }

  getPlatform() {
    return this.dependencies.platform
  }

  isUsable(kind: AdKind): boolean {
    const { platform, plugin, rewardedBridge, interstitialBridge } = this.dependencies
    return platform === 'android' && plugin !== null && (kind === 'rewarded' ? rewardedBridge : interstitialBridge)()
  }

  /**
   * Initialises the advertising SDK once, and requests the consent that the player's country requires. `path` is the
   * page on which the consent form may appear.
   */
  async initialize(path = window.location.pathname): Promise<AdInitResult> {
    const { plugin, isTesting } = this.dependencies
    if (!this.isUsable('rewarded') && !this.isUsable('interstitial'))
      return { status: 'bridge_off', reason: 'native_bridge_flag_off_or_platform_not_android' }
    if (!plugin?.initialize) return { status: 'unavailable', reason: 'plugin_missing_initialize' }
    if (this.hasInitialized) return { status: 'initialized' }
    try {
      const options = { initializeForTesting: isTesting, requestTrackingAuthorization: true, testingDevices: [] }
      await withTimeout(AD_LOAD_TIMEOUT_MS, plugin.initialize(options))
    } catch (error) {
      return { status: 'unavailable', reason: adErrorText(error, 'initialize_failed') }
    }
    const missingReason = await missingConsentReason(plugin, path)
    // The SDK is not marked as initialised, so that the next ad requests the consent again.
    if (missingReason) return { status: 'consent_required', reason: missingReason }
    this.hasInitialized = true
    return { status: 'initialized' }
  }

  async showRewardedAd({ userId }: { userId?: string | null } = {}): Promise<AdShowResult> {
    const { plugin, rewardedServeFlow, rewardedAdUnitId: adUnitId, isTesting } = this.dependencies
    const path = window.location.pathname
    if (!this.isUsable('rewarded')) return { status: 'bridge_off', reason: 'rewarded_bridge_off' }
    if (!rewardedServeFlow()) return { status: 'serve_flow_off' }
    if (!plugin?.prepareRewardVideoAd || !plugin.showRewardVideoAd || !plugin.addListener)
      return { status: 'unavailable', reason: 'plugin_missing_reward_methods' }
    const initResult = await this.initialize(path)
    if (initResult.status !== 'initialized') {
      const status = initResult.status === 'consent_required' ? 'load_failed' : initResult.status
      return { status, reason: initResult.reason }
    }

    let reward: AdReward | null = null
    const handleReward = (payload: unknown) => {
      reward = parseReward(payload) ?? reward
    }
    let close = () => {}
    let fail = (_error: unknown) => {}
    const adClosed = new Promise<void>((resolve, reject) => {
      close = () => setTimeout(resolve, REWARD_GRACE_MS)
      fail = (error) => reject(isRecord(error) ? error.message : error)
    })
    // The ad can fail before the code below waits for `adClosed`. The browser would then report an unhandled error.
    adClosed.catch(() => {})
    const listeners = await Promise.all([
      plugin.addListener(REWARD_EVENT, handleReward).catch(() => null),
      plugin.addListener(DISMISSED_EVENT, () => close()).catch(() => null),
      plugin.addListener(SHOW_FAILED_EVENT, (error) => fail(error)).catch(() => null),
    ])
    try {
      try {
        const options = { adId: adUnitId, isTesting, ...(userId && { ssv: { userId } }) }
        await withTimeout(AD_LOAD_TIMEOUT_MS, plugin.prepareRewardVideoAd(options))
      } catch (error) {
        return { status: 'load_failed', reason: adErrorText(error, 'prepare_failed') }
      }
      if (!isPageOpen(path)) return { status: 'load_failed', reason: PAGE_LEFT }
      listeners.push(await this.dependencies.listenForUncoveredPage(() => close()).catch(() => null))
      let showResult: unknown
      try {
        showResult = await waitUntilClosed(Promise.race([plugin.showRewardVideoAd(), adClosed]))
      } catch (error) {
        return { status: 'show_failed', reason: adErrorText(error, 'show_failed') }
      }
      const earnedReward: AdReward | null = reward ?? parseReward(showResult)
      if (!earnedReward) return { status: 'dismissed_before_reward' }
      const transactionId = makeAdTransactionId(userId || 'guest', adUnitId)
      return { status: 'rewarded', transactionId, amount: earnedReward.amount, currency: earnedReward.type, adUnitId }
    } finally {
      // If a listener cannot be removed, it does no harm: each ad uses new listeners.
      for (const listener of listeners) void Promise.resolve(listener?.remove()).catch(() => {})
    }
  }

  /** Shows an ad if the page with this path is still open when the ad has loaded. */
  async showInterstitialAd(path = window.location.pathname): Promise<InterstitialShowResult> {
    const { plugin, interstitialServeFlow, interstitialAdUnitId: adId, isTesting } = this.dependencies
    if (!this.isUsable('interstitial')) return { status: 'bridge_off', reason: 'interstitial_bridge_off' }
    if (!interstitialServeFlow()) return { status: 'serve_flow_off' }
    const initResult = await this.initialize(path)
    if (initResult.status !== 'initialized') return { status: 'load_failed', reason: initResult.reason }
    if (!plugin?.prepareInterstitial) return { status: 'load_failed', reason: 'plugin_missing_interstitial_methods' }
    if (!plugin.showInterstitial) return { status: 'show_failed', reason: 'plugin_missing_interstitial_methods' }
    try {
      await withTimeout(INTERSTITIAL_LOAD_TIMEOUT_MS, plugin.prepareInterstitial({ adId, isTesting }))
    } catch (error) {
      return { status: 'load_failed', reason: thrownMessage(error, 'prepare_interstitial_threw') }
    }
    if (!isPageOpen(path)) return { status: 'load_failed', reason: PAGE_LEFT }
    try {
      await plugin.showInterstitial()
    } catch (error) {
      return { status: 'show_failed', reason: thrownMessage(error, 'show_interstitial_threw') }
    }
    return { status: 'shown' }
  }
}

let sharedBridge: AdMobBridge | undefined

export function getAdMobBridge(): AdMobBridge {
  sharedBridge ??= new AdMobBridge()
  return sharedBridge
}
