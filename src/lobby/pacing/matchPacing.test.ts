// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { createElement } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { pacedBotDelay } from '../../engine/players/botPacing'
import { MatchPacingSelector } from './MatchPacingSelector'
import { initMatchPacing, MATCH_PACING_MODES, setMatchPacing, subscribeMatchPacing } from './matchPacing'

// This does not reset window.__v304_pacingMode, which survives from one test to the next. Tests
// that depend on the published mode therefore set it first.
beforeEach(() => localStorage.clear())
// Restores the stubbed localStorage, which the next beforeEach needs in order to clear it.
afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

// The comparison is case-sensitive, so "SLOW" counts as unknown and gives the default.
test.each([
  [null, 'standard'],
  ['slow', 'slow'],
  ['SLOW', 'standard'],
])('a stored value of %s gives the pace %s', (stored, mode) => {
  if (stored) localStorage.setItem('velmora304.matchPacing.v1', stored)
  expect(initMatchPacing()).toBe(mode)
  expect(window.__v304_pacingMode).toBe(mode)
})

test('a choice is stored, published and dispatched as an event; an unknown mode changes nothing', () => {
  const onChange = vi.fn()
  const stop = subscribeMatchPacing(onChange)
  setMatchPacing('fast')
  setMatchPacing('hasty' as 'fast')
  stop()
  setMatchPacing('slow')
  // Only "fast" is counted: "hasty" is rejected before anything is dispatched, and "slow" is set
  // after unsubscribing.
  expect(onChange).toHaveBeenCalledTimes(1)
  expect(initMatchPacing()).toBe('slow')
})

test('a pace chosen in another tab also applies to the open table', () => {
  initMatchPacing()
  const listener = vi.fn()
  const stop = subscribeMatchPacing(listener)
  localStorage.setItem('velmora304.matchPacing.v1', 'slow')
  // Browsers send storage events only to other tabs, so the test dispatches one itself.
  window.dispatchEvent(new StorageEvent('storage', { key: 'velmora304.matchPacing.v1' }))
  stop()
  expect(window.__v304_pacingMode).toBe('slow')
  // Listeners added by initMatchPacing in earlier tests stay on the window, so the number of calls
  // is not fixed.
  expect(listener).toHaveBeenCalled()
})

test.each(MATCH_PACING_MODES)('the card of the pace %s shows how long bots take', (mode) => {
  render(createElement(MatchPacingSelector))
  const displayedSeconds = screen.getByTestId(`match-pacing-card-${mode}`).textContent?.match(/[\d.]+(?= s per)/g)
  const actualDelaysMs = [pacedBotDelay('playCard', mode), pacedBotDelay('firstPhaseBid', mode)]
  // Rounds to tenths of a second: 1375 ms would give 14 tenths, so "1.4". Whole seconds have no
  // decimals, as in "4".
  expect(displayedSeconds).toEqual(actualDelaysMs.map((ms) => String(Math.round(ms / 100) / 10)))
})

test('if storage fails, a choice lasts until the page is reloaded', () => {
  initMatchPacing()
  // "standard" is already published here, so "fast" can only come from the click.
  vi.stubGlobal('localStorage', undefined)
  render(createElement(MatchPacingSelector))
  fireEvent.click(screen.getByTestId('match-pacing-card-fast'))
  expect(screen.getByTestId('match-pacing-card-fast').dataset.selected).toBe('true')
  expect(window.__v304_pacingMode).toBe('fast')
})
