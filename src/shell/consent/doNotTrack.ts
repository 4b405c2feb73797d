/** True if the browser sends a Do-Not-Track or Global-Privacy-Control signal. */
export function hasDoNotTrack(): boolean {
  const { doNotTrack, globalPrivacyControl } = navigator as { doNotTrack?: string; globalPrivacyControl?: boolean }
  return doNotTrack === '1' || globalPrivacyControl === true
}
