// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { isFeatureEnabled } from './featureFlags'

const visit = (query: string) => window.history.replaceState(null, '', `/lobby${query}`)

// The tests share one URL and one session storage, so an override left by one would decide the
// next.
beforeEach(() => {
  sessionStorage.clear()
  visit('')
})

test('the economy can be turned off for one browser tab until the tab is closed', () => {
  expect(isFeatureEnabled('economy_phase2')).toBe(true)
  visit('?economy=2')
  expect(isFeatureEnabled('economy_phase2')).toBe(true)
  visit('?economy=0')
  expect(isFeatureEnabled('economy_phase2')).toBe(false)
  // The stored "off" is read before the URL, so this later value has no effect.
  visit('?economy=1')
  expect(isFeatureEnabled('economy_phase2')).toBe(false)
})

test('the phone app enables ads and no other feature', () => {
  // `constructor` is a name that plain objects inherit; it must not count as a flag.
  const answers = () => ['admob_rewarded_serve_flow', 'ads_rewarded', 'constructor'].map(isFeatureEnabled)
  expect(answers()).toEqual([false, false, false])
  visit('?proof=native')
  expect(answers()).toEqual([true, false, false])
})
