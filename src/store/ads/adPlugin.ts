export interface AdReward {
  readonly type: string
  readonly amount: number
}

export interface ListenerHandle {
  readonly remove: () => Promise<void> | void
}

/** API of the phone app's advertising plugin. Older apps may lack some methods. */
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
  prepareInterstitial?(options: { adId: string; isTesting: boolean }): Promise<unknown>
  showInterstitial?(): Promise<unknown>
}

/** Plugin event: the player has watched the video and earned the reward. */
export const REWARD_EVENT = 'onRewardedVideoAdReward'
/**
 * Plugin event: the video was closed before the reward. The promise returned by `showRewardVideoAd` then never
 * resolves.
 */
export const DISMISSED_EVENT = 'onRewardedVideoAdDismissed'
/** Plugin event: the phone did not show the video, for example because the player had left the app. */
export const SHOW_FAILED_EVENT = 'onRewardedVideoAdFailedToShow'

/**
 * Calls `listener` when the page is visible again after something, such as an ad, has covered it. If the player leaves
 * the app during an ad and returns, Android may close the ad without an event of the plugin.
 */
export async function listenForUncoveredPage(listener: () => void): Promise<ListenerHandle> {
  const { App } = await import('@capacitor/app')
  let isCovered = false
  const handles = await Promise.all([
    App.addListener('pause', () => {
      isCovered = true
    }),
    App.addListener('resume', () => {
      if (isCovered) listener()
    }),
  ])
  return { remove: () => handles.forEach((handle) => void handle.remove()) }
}

// Returns the plugin inside an object. The plugin is a proxy that also has a `then` method, so a promise must not
// resolve to it directly.
async function registeredPlugin(): Promise<{ ads: Required<AdPlugin> }> {
  const { registerPlugin } = await import('@capacitor/core')
  return { ads: registerPlugin<Required<AdPlugin>>('AdMob') }
}

/** The phone app's plugin, loaded on first use. Every method rejects if the app does not contain the plugin. */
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
