// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type ConsentRecord, consentStore, hasConsent, whenConsented } from './consent'

const KEY = 'velmora304:consent:v1'
const answer: ConsentRecord = {
  version: 1,
  acceptedAt: '2026-05-26T10:00:00.000Z',
  analytics: true,
  marketing: false,
  necessary: true,
}

beforeEach(() => localStorage.clear())
afterEach(() => vi.useRealTimers())

test.each([
  ['nothing stored', null],
  ['no JSON', 'yes'],
  ['a list', '[1]'],
  ['a later version', JSON.stringify({ ...answer, version: 2 })],
])('%s counts as no choice and no consent', (_name, stored) => {
  if (stored !== null) localStorage.setItem(KEY, stored)
  expect(consentStore.read()).toBeNull()
  expect(hasConsent('analytics')).toBe(false)
})

test('a service starts once, when its category is accepted', () => {
  const analytics = vi.fn()
  const marketing = vi.fn()
  const onChange = vi.fn()
  vi.setSystemTime(answer.acceptedAt)
  window.addEventListener('velmora304:consent', (event) => onChange((event as CustomEvent).detail))
  whenConsented('analytics', analytics)
  whenConsented('marketing', marketing)
  consentStore.save({ ...answer, analytics: false })
  expect(analytics).not.toHaveBeenCalled()
  consentStore.save(answer)
  consentStore.save(answer)
  expect(analytics).toHaveBeenCalledOnce()
  expect(marketing).not.toHaveBeenCalled()
  expect(onChange).toHaveBeenLastCalledWith(answer)
  expect(JSON.parse(localStorage.getItem(KEY) ?? '')).toEqual(answer)
})
