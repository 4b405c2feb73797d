// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { LevelUpOverlay } from './LevelUpOverlay'
import { type LevelUpEnvelope, stageLevelUpEnvelope, takeLevelUpEnvelope } from './levelUpEnvelope'

const LEVEL_UP: LevelUpEnvelope = {
  previousLevel: 4,
  newLevel: 7,
  levelUpRewards: [],
  levelUpBonusCoins: 0,
  levelUpUnlockedCosmetics: ['back_kolam', 'gone_from_the_catalogue'],
  levelUpTitleFlairs: [],
  outcome: 'loss',
}

beforeEach(() => {
  sessionStorage.clear()
  vi.useFakeTimers()
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

test.each([true, false])('the summary takes what the table has left, once (storage allowed: %s)', (isAllowed) => {
  if (!isAllowed) vi.stubGlobal('sessionStorage', undefined)
  stageLevelUpEnvelope(LEVEL_UP)
  stageLevelUpEnvelope(null)
  expect(takeLevelUpEnvelope()).toEqual(LEVEL_UP)
  expect(takeLevelUpEnvelope()).toBeNull()
  vi.unstubAllGlobals()
})

test.each([{ ...LEVEL_UP, newLevel: 4 }, { ...LEVEL_UP, outcome: 'draw' }, null])(
  'a level that cannot be true is thrown away: %o',
  (record) => {
    sessionStorage.setItem('velmora304.lvlup.pending.v1', JSON.stringify(record))
    expect(takeLevelUpEnvelope()).toBeNull()
    expect(sessionStorage).toHaveLength(0)
  },
)

test('shows what the new level brings, and only that', () => {
  render(<LevelUpOverlay envelope={LEVEL_UP} onDismiss={() => {}} />)
  expect(screen.getByTestId('level-up-card').textContent).toContain('+3 Levels')
  expect(screen.getByTestId('level-up-reward-cosmetic-back_kolam').textContent).toContain('Kolam Heritage')
  expect(screen.getByTestId('level-up-rewards').textContent).toContain('gone_from_the_catalogue')
  for (const part of ['reward-coins', 'milestone', 'flair']) expect(screen.queryByTestId(`level-up-${part}`)).toBeNull()
})

test('lets the moment last, then lets the player go on, and goes on by itself', () => {
  const onDismiss = vi.fn()
  render(<LevelUpOverlay envelope={LEVEL_UP} onDismiss={onDismiss} />)
  const overlay = screen.getByTestId<HTMLDialogElement>('level-up-overlay')
  const pressEscape = () => fireEvent(overlay, new Event('cancel', { cancelable: true }))
  act(() => void vi.advanceTimersByTime(1800))
  pressEscape()
  fireEvent.click(overlay)
  // What browsers do on a second Escape in a row, without asking.
  act(() => overlay.close())
  expect([onDismiss.mock.calls.length, overlay.open]).toEqual([0, true])
  act(() => void vi.advanceTimersByTime(200))
  expect(document.activeElement).toBe(screen.getByTestId('level-up-continue'))
  pressEscape()
  fireEvent.click(screen.getByTestId('level-up-card'))
  expect(onDismiss).toHaveBeenCalledTimes(1)
  act(() => void vi.advanceTimersByTime(10_000))
  expect(onDismiss).toHaveBeenCalledTimes(2)
})
