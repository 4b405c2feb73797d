// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter, useLocation } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { clearLastPrivateRoom, saveLastPrivateRoom } from '../../online/room/privateRoomSession'
import { getAudioPrefs, updateAudioPrefs } from '../../shell/audio/audioPrefs'
import { FEATURE_FLAGS } from '../../shell/flags/featureFlags'
import { getMusicSettings, setMusicSettings } from '../../shell/music/musicPrefs'
import { markPatchNotesSeen } from '../patchNotes/patchNotes'
import { claimDailyStreak } from '../streak/dailyStreak'
import { LobbyPage } from './LobbyPage'

/**
 * MemoryRouter does not change the browser's address, so the current path and query are rendered
 * as text for the tests to read.
 */
const CurrentUrl = () => {
  const { pathname, search } = useLocation()
  return <output data-testid="address">{pathname + search}</output>
}
const enter = () =>
  render(
    <MemoryRouter initialEntries={['/lobby']}>
      <LobbyPage />
      <CurrentUrl />
    </MemoryRouter>,
  )
/**
 * getByTestId throws unless exactly one element matches, so each press also checks that its target
 * is on the page.
 */
const press = (testId: string) => fireEvent.click(screen.getByTestId(testId))
const currentUrl = () => screen.getByTestId('address').textContent

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
})
// Also cleans up after a test that failed halfway, so that fake timers and spies on shared objects
// do not reach the next test.
afterEach(() => {
  cleanup()
  vi.useRealTimers()
  vi.restoreAllMocks()
})

/**
 * Marks both greetings as done, so that neither opens over the page under test. The claim counts
 * for the current day only.
 */
const dismissGreetings = () => {
  markPatchNotesSeen('1.6.7')
  claimDailyStreak()
}

// This test must be the first one that renders the lobby, because it needs the moment before the greeting's code is
// loaded.
test('patch notes open first and the daily streak after them, each once, and never over another dialog', async () => {
  const openedDialogs: string[] = []
  // Records the order in which dialogs open. The replacement must be a regular function, because
  // it reads the dialog from "this".
  vi.spyOn(HTMLDialogElement.prototype, 'showModal').mockImplementation(function (this: HTMLDialogElement) {
    openedDialogs.push(this.dataset.testid ?? '')
  })
  // On a busy machine, the first import can take longer than the daily streak waits for the patch notes.
  await import('../patchNotes/PatchNotesModal')
  enter()
  press('lobby-mode-casual')
  await screen.findByTestId('quickplay-tier-picker-close')
  // Once all imports have settled, the missing patch notes can only be explained by the open
  // picker, not by code that is still loading.
  await act(() => vi.dynamicImportSettled())
  expect(screen.queryByTestId('patch-notes-modal')).toBeNull()
  // Drops what was recorded before this point, so that the list below holds only the greetings.
  openedDialogs.length = 0
  press('quickplay-tier-picker-close')
  await screen.findByTestId('patch-notes-modal')
  press('patch-notes-got-it')
  await screen.findByTestId('daily-streak-modal')
  expect(openedDialogs).toEqual(['patch-notes-modal', 'daily-streak-modal'])
  // Switched on only now, because the findByTestId calls above poll in real time.
  vi.useFakeTimers()
  press('daily-streak-claim')
  act(() => void vi.advanceTimersByTime(1500))
  expect(screen.queryByTestId('daily-streak-modal')).toBeNull()
  cleanup()
  // A second visit to the lobby must add nothing to the two recorded dialogs.
  enter()
  expect(openedDialogs).toHaveLength(2)
})

test('on a slow connection the daily streak does not wait long for the patch notes, which then open after it', async () => {
  // Earlier tests have already loaded the greeting and the patch notes. A fresh module registry
  // makes the greeting import the notes again, this time through the mock below.
  vi.resetModules()
  const greeting = await import('../LobbyGreeting')
  let finishLoading = () => {}
  // The executor runs at once, so finishLoading is the real resolve function before anything can
  // call it.
  const delayedLoading = new Promise<void>((resolve) => {
    finishLoading = resolve
  })
  // Unlike vi.mock, doMock is not hoisted, so it can use delayedLoading. It affects only imports
  // that happen after this line.
  vi.doMock('../patchNotes/PatchNotesModal', (original) => delayedLoading.then(() => original()))
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  render(<greeting.LobbyGreeting />)
  // The streak must still be missing after 2900 ms and may open once the next step completes 3000
  // ms.
  act(() => void vi.advanceTimersByTime(2900))
  expect(screen.queryByTestId('daily-streak-modal')).toBeNull()
  act(() => void vi.advanceTimersByTime(100))
  // findByTestId needs real timers to poll.
  vi.useRealTimers()
  await screen.findByTestId('daily-streak-modal')
  await act(async () => {
    finishLoading()
    await vi.dynamicImportSettled()
  })
  // The notes have loaded by now, but they have to wait until the streak is closed.
  expect(screen.queryByTestId('patch-notes-modal')).toBeNull()
  press('daily-streak-modal-close')
  await screen.findByTestId('patch-notes-modal')
  vi.doUnmock('../patchNotes/PatchNotesModal')
})

test('a lobby that stays open offers the daily streak again on the next day', async () => {
  // Only the date is faked, so timers and imports keep running normally.
  vi.useFakeTimers({ toFake: ['Date'] })
  dismissGreetings()
  enter()
  await act(() => vi.dynamicImportSettled())
  expect(screen.queryByTestId('daily-streak-modal')).toBeNull()
  vi.setSystemTime(Date.now() + 24 * 3600_000)
  // Moving the clock notifies nobody. This event makes the open lobby look at the date again.
  act(() => void document.dispatchEvent(new Event('visibilitychange')))
  await screen.findByTestId('daily-streak-modal')
})

test('the daily streak waits while the player has a seat at a table', async () => {
  // The streak stays unclaimed, so it is the one greeting that the seat can hold back.
  markPatchNotesSeen('1.6.7')
  const seat = { playerId: 'P1', reconnectToken: 'token', isHost: true, displayName: 'Ana' } as const
  saveLastPrivateRoom({ ...seat, roomId: 'ABC123', tableCode: 'ABC123' })
  enter()
  expect(screen.queryByTestId('daily-streak-modal')).toBeNull()
  // The page is not rendered anew here, so the lobby has to notice by itself that the seat is
  // gone.
  act(clearLastPrivateRoom)
  await screen.findByTestId('daily-streak-modal')
})

test.each([
  ['lobby-mode-private', '/private-table'],
  ['lobby-mode-tournaments-cta', '/tournaments'],
  ['lobby-mode-learn-304', '/learn-304'],
  ['lobby-topbar-watch-earn', '/store?tab=free'],
])('%s opens %s', (testId, path) => {
  dismissGreetings()
  enter()
  press(testId)
  expect(currentUrl()).toBe(path)
})

test('a quick match starts after two clicks, and a guest reads that coins need an account', async () => {
  dismissGreetings()
  enter()
  press('lobby-mode-casual')
  expect((await screen.findByTestId('quickplay-tier-picker-signin')).getAttribute('href')).toBe('/signin')
  // No tier is clicked first, so the address below also shows which tier is preselected.
  press('quickplay-tier-picker-confirm')
  expect(currentUrl()).toBe('/game?tier=classic_felt')
})

test('without the economy no coins are shown, and a match can still be started', async () => {
  dismissGreetings()
  sessionStorage.setItem('velmora304:economy-override', 'off')
  enter()
  for (const testId of ['lobby-topbar-coins-pill', 'lobby-wallet-slot']) expect(screen.queryByTestId(testId)).toBeNull()
  press('lobby-topbar-avatar')
  // Waits for the panel first, since a missing economy slot would prove nothing while the panel is
  // closed.
  await screen.findByTestId('player-dock-panel')
  expect(screen.queryByTestId('player-dock-economy-slot')).toBeNull()
  press('player-dock-close')
  press('lobby-mode-casual')
  fireEvent.click(await screen.findByTestId('quickplay-tier-picker-confirm'))
  expect(currentUrl()).toBe('/game?tier=classic_felt')
})

test('disabled features are not shown', () => {
  dismissGreetings()
  const off = ['cosmetics_shop', 'quickplay_tier_picker']
  // Taken before the spy replaces the method, otherwise the mock would call itself without end.
  // Binding keeps "this" intact.
  const original = FEATURE_FLAGS.get.bind(FEATURE_FLAGS)
  vi.spyOn(FEATURE_FLAGS, 'get').mockImplementation((key) => (off.includes(key) ? undefined : original(key)))
  enter()
  expect(screen.getByTestId('lobby-dock').children).toHaveLength(8)
  press('lobby-mode-casual')
  // With the picker disabled, one click starts the match and the address carries no tier.
  expect(currentUrl()).toBe('/game')
})

test('one switch controls both sounds and music, and follows changes made elsewhere', () => {
  dismissGreetings()
  updateAudioPrefs({ soundOn: true })
  setMusicSettings({ muted: true })
  enter()
  // Music stores "muted" and sound stores "on", so one value is inverted to make true mean audible
  // for both.
  const soundSettings = () => [getAudioPrefs().soundOn, !getMusicSettings().muted]
  expect(screen.getByTestId('lobby-tab-sound').textContent).toBe('Muted')
  press('lobby-tab-sound')
  // Sound was on and music was muted. The press turns both on instead of flipping each one, which
  // would have given false and true.
  expect(soundSettings()).toEqual([true, true])
  press('lobby-tab-sound')
  expect(soundSettings()).toEqual([false, false])
  // Changes both settings without using the switch. If the switch still believed it was off, the
  // next press would leave both on instead of muting them.
  act(() => {
    updateAudioPrefs({ soundOn: true })
    setMusicSettings({ muted: false })
  })
  press('lobby-tab-sound')
  expect(soundSettings()).toEqual([false, false])
})

test("a guest's dock links to the sign-in page and to pages that a phone's lobby has no space for", async () => {
  dismissGreetings()
  enter()
  press('lobby-topbar-avatar')
  expect(await screen.findByTestId('player-dock-guest-note')).toBeTruthy()
  expect(screen.queryByTestId('player-dock-signout')).toBeNull()
  expect(screen.getByTestId('player-dock-link-wheel').getAttribute('href')).toBe('/daily-spin')
  press('player-dock-signin')
  expect(currentUrl()).toBe('/signin')
  // Following the link must also close the panel, or it would cover the sign-in page.
  expect(screen.queryByTestId('player-dock-panel')).toBeNull()
})
