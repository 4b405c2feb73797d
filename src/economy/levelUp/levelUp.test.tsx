// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { LevelUpOverlay } from './LevelUpOverlay'
import { type LevelUpEnvelope, pendingLevelUp, stageLevelUpEnvelope } from './levelUpEnvelope'
import { PendingLevelUpOverlay } from './PendingLevelUpOverlay'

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
  localStorage.clear()
  vi.useFakeTimers()
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

test('a new level is stored until it is celebrated, and combined with the next one', async () => {
  stageLevelUpEnvelope(LEVEL_UP)
  stageLevelUpEnvelope({ ...LEVEL_UP, previousLevel: 7, newLevel: 8, levelUpUnlockedCosmetics: [] })
  const open = async () => {
    const page = render(<PendingLevelUpOverlay />)
    for (const ms of [600, 2000]) await act(() => vi.advanceTimersByTimeAsync(ms))
    return page
  }
  const firstPage = await open()
  expect(screen.getByTestId('level-up-card').textContent).toContain('+4 Levels')
  firstPage.unmount()
  await open()
  act(() => screen.getByTestId('level-up-continue').click())
  expect(screen.queryByTestId('level-up-overlay')).toBeNull()
  cleanup()
  await open()
  expect(screen.queryByTestId('level-up-overlay')).toBeNull()
})

test('a new level is not celebrated while the player uses another tab', async () => {
  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  stageLevelUpEnvelope(LEVEL_UP)
  render(<PendingLevelUpOverlay />)
  await act(() => vi.advanceTimersByTimeAsync(20_000))
  expect(screen.queryByTestId('level-up-overlay')).toBeNull()
  visibility.mockRestore()
  act(() => void document.dispatchEvent(new Event('visibilitychange')))
  await act(() => vi.advanceTimersByTimeAsync(600))
  expect(screen.getByTestId('level-up-overlay')).toBeTruthy()
})

test.each([
  { ...LEVEL_UP, newLevel: 4 },
  { ...LEVEL_UP, outcome: 'draw' },
])('an invalid level is not celebrated: %o', (record) => {
  localStorage.setItem(pendingLevelUp.key, JSON.stringify(record))
  expect(pendingLevelUp.read()).toBeNull()
})

test('shows only the rewards of the new level', () => {
  render(<LevelUpOverlay envelope={LEVEL_UP} onDismiss={() => {}} />)
  expect(screen.getByTestId('level-up-card').textContent).toContain('+3 Levels')
  expect(screen.getByTestId('level-up-reward-cosmetic-back_kolam').textContent).toContain('Kolam Heritage')
  expect(screen.getByTestId('level-up-rewards').textContent).toContain('gone_from_the_catalogue')
  for (const part of ['reward-coins', 'milestone', 'flair']) expect(screen.queryByTestId(`level-up-${part}`)).toBeNull()
})

test('pages of 29, which have another level of their own, name the level of the account', () => {
  window.history.replaceState(null, '', '/kestani29/lobby')
  onTestFinished(() => window.history.replaceState(null, '', '/'))
  render(<LevelUpOverlay envelope={LEVEL_UP} onDismiss={() => {}} />)
  expect(screen.getByTestId('level-up-card').textContent).toContain('Account Level')
})

test('cannot be closed at once, then can be closed by the player, and closes by itself', () => {
  const onDismiss = vi.fn()
  render(<LevelUpOverlay envelope={LEVEL_UP} onDismiss={onDismiss} />)
  const overlay = screen.getByTestId<HTMLDialogElement>('level-up-overlay')
  const pressEscape = () => fireEvent(overlay, new Event('cancel', { cancelable: true }))
  act(() => void vi.advanceTimersByTime(1800))
  pressEscape()
  fireEvent.click(overlay)
  // Browsers close a dialog after a second Escape without a `cancel` event.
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
