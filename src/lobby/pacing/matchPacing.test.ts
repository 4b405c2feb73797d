// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { initMatchPacing, setMatchPacing, subscribeMatchPacing } from './matchPacing'

beforeEach(() => localStorage.clear())

test.each([
  [null, 'standard'],
  ['slow', 'slow'],
  ['SLOW', 'standard'],
])('a device that stored %s plays at the pace %s', (stored, mode) => {
  if (stored) localStorage.setItem('velmora304.matchPacing.v1', stored)
  expect(initMatchPacing()).toBe(mode)
  expect(window.__v304_pacingMode).toBe(mode)
})

test('a choice is stored, published and announced; an unknown mode changes nothing', () => {
  const heard = vi.fn()
  const stop = subscribeMatchPacing(heard)
  setMatchPacing('fast')
  setMatchPacing('hasty' as 'fast')
  stop()
  setMatchPacing('slow')
  expect(heard).toHaveBeenCalledTimes(1)
  expect(initMatchPacing()).toBe('slow')
})
