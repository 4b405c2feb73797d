export interface AdReward {
  readonly type: string
  readonly amount: number
}

interface ListenerHandle {
  readonly remove: () => Promise<void> | void
}

/** What the phone app's advertising plugin offers; an older app may lack parts of it. */
export interface AdPlugin {
  initialize?(options: {
    initializeForTesting: boolean
    requestTrackingAuthorization: boolean
    testingDevices: string[]
  }): Promise<unknown>
  requestConsentInfo?(): Promise<{ status?: string; isConsentFormAvailable?: boolean }>
  showConsentForm?(): Promise<unknown>
  addListener?(event: string, listener: (reward: unknown) => void): Promise<ListenerHandle>
  prepareRewardVideoAd?(options: { adId: string; isTesting: boolean; ssv?: { userId: string } }): Promise<unknown>
  showRewardVideoAd?(): Promise<unknown>
  prepareInterstitial?(options: { adId: string }): Promise<unknown>
  showInterstitial?(): Promise<unknown>
}

/** The event of the plugin that says that a video was watched to its reward. */
export const REWARD_EVENT = 'onRewardedVideoAdReward'
/** The only word about a video that was closed before its reward: the call that shows it then stays unanswered. */
export const DISMISSED_EVENT = 'onRewardedVideoAdDismissed'

// Wrapped: the bridge's stand-ins answer to every name, `then` included, so a promise must not resolve to one.
async function registeredPlugin(): Promise<{ ads: Required<AdPlugin> }> {
  const { registerPlugin } = await import('@capacitor/core')
  return { ads: registerPlugin<Required<AdPlugin>>('AdMob') }
}

/** The phone bridge's plugin, loaded at its first use. A phone app without it refuses each call. */
export const PHONE_AD_PLUGIN: AdPlugin = {
  initialize: async (options) => (await registeredPlugin()).ads.initialize(options),
  requestConsentInfo: async () => (await registeredPlugin()).ads.requestConsentInfo(),
  showConsentForm: async () => (await registeredPlugin()).ads.showConsentForm(),
  addListener: async (event, listener) => (await registeredPlugin()).ads.addListener(event, listener),
  prepareRewardVideoAd: async (options) => (await registeredPlugin()).ads.prepareRewardVideoAd(options),
  showRewardVideoAd: async () => (await registeredPlugin()).ads.showRewardVideoAd(),
  prepareInterstitial: async (options) => (await registeredPlugin()).ads.prepareInterstitial(options),
  showInterstitial: async () => (await registeredPlugin()).ads.showInterstitial(),
}
