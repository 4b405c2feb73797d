export type AdKind = 'rewarded' | 'interstitial'

/** The ad network's public sample units. A deployment names its own in the build settings. */
const DEFAULT_AD_UNIT_IDS: Readonly<Record<AdKind, string>> = {
  rewarded: 'ca-app-pub-3940256099942544/5224354917',
  interstitial: 'ca-app-pub-3940256099942544/1033173712',
}

export function resolveAdUnitId(kind: AdKind): string {
  const { VITE_ADS_REWARDED_UNIT, VITE_ADS_INTERSTITIAL_UNIT } = import.meta.env ?? {}
  const own = kind === 'rewarded' ? VITE_ADS_REWARDED_UNIT : VITE_ADS_INTERSTITIAL_UNIT
  return own?.trim() || DEFAULT_AD_UNIT_IDS[kind]
}

/** Ads are the network's test ads until the build says that this is the real thing. */
export const areTestAds = (): boolean => import.meta.env?.VITE_ADS_LIVE !== '1'
