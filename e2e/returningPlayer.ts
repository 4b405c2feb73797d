/**
 * Runs in the page before anything else: somebody who has seen the welcome and answered its questions. Given a clock
 * scale, every wait at a table on the device is so much shorter; a whole match takes half an hour otherwise.
 */
export function returningPlayer(clockScale?: number) {
  if (clockScale) window.__v304_clockScale = clockScale
  localStorage.setItem('velmora304.onboarding.v1', '{"completed":true}')
  localStorage.setItem('velmora304:consent:v1', '{"version":1,"analytics":false,"marketing":false}')
  localStorage.setItem('velmora304:install:dismissed', String(Date.now()))
  sessionStorage.setItem('velmora304.bootSplashShown.v1', '1')
}
