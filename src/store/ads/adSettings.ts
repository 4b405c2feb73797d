export type AdKind = 'rewarded' | 'interstitial'

/** The ad network's public ids for test ads. Deployments set their own ids in the build settings. */
const DEFAULT_AD_UNIT_IDS: Readonly<Record<AdKind, string>> = {
  rewarded: 'ca-app-pub-3940256099942544/5224354917',
  interstitial: 'ca-app-pub-3940256099942544/1033173712',
}

export function resolveAdUnitId(kind: AdKind): string {
  const { VITE_ADS_REWARDED_UNIT, VITE_ADS_INTERSTITIAL_UNIT } = import.meta.env ?? {}
  const configuredId = kind === 'rewarded' ? VITE_ADS_REWARDED_UNIT : VITE_ADS_INTERSTITIAL_UNIT
  return configuredId?.trim() || DEFAULT_AD_UNIT_IDS[kind]
}

/** The build uses test ads unless it is marked as live. */
export const areTestAds = (): boolean => import.meta.env?.VITE_ADS_LIVE !== '1'
