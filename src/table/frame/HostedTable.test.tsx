// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter, useLocation } from 'react-router'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { NOOP_TABLE_HANDLERS } from '../../engine/view/tableView'
import { getAudioPrefs } from '../../shell/audio/audioPrefs'
import { areLocalMatchesPaused } from '../match/pauseLocalMatches'
import { PHASE_SAMPLE_STATES } from '../samples/phaseSamples'
import { HostedTable } from './HostedTable'
// These dialogs are normally loaded on demand. Importing them here avoids loading them during a test.
import '../settings/TableSettings'
import '../../accounts/profile/PlayerProfileSheet'

beforeEach(() => void vi.useFakeTimers())
// The tables are unmounted while the fake timers are still installed, so that their cleanups
// cancel timers on the same clock that created them.
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

/**
 * There are no routes here, so the table stays on the screen after a navigation and this output is
 * what shows it.
 */
const Path = () => <output data-testid="path">{useLocation().pathname}</output>

/** Waits for an element. Parts of the table render some frames later, and its dialogs are loaded on demand. */
async function findElement(id: string) {
  // Advances 160 ms in four steps. Each has its own `act`, so that what one step renders can set
  // timers for the next.
  for (let frame = 0; frame < 4; frame++) act(() => vi.advanceTimersByTime(40))
  await act(() => vi.dynamicImportSettled())
  return screen.getByTestId(id)
}

/**
 * Without an argument the handler is undefined, and `HostedTable` then opens its own settings
 * dialog.
 */
function open(onOpenSettings?: () => void) {
  const state = PHASE_SAMPLE_STATES.get('PLAYING')
  if (!state) throw new Error('no sample')
  render(
    <MemoryRouter initialEntries={['/game']}>
      <HostedTable state={state} on={{ ...NOOP_TABLE_HANDLERS, onOpenSettings }} matchRecord={null} />
      <Path />
    </MemoryRouter>,
  )
}

it('the sound can be changed at the table while the match is paused, and the link to all settings names what leaving costs', async () => {
  open()
  const gear = await findElement('corner-settings')
  fireEvent.click(gear)
  fireEvent.click(await findElement('settings-sound-sfx-control'))
  // The match is paused by the open dialog, not by the sound switch.
  expect([getAudioPrefs().soundOn, areLocalMatchesPaused()]).toEqual([false, true])
  // The button in the corner gets its state from the sound setting, so it must follow a change
  // made in the dialog.
  expect((await findElement('corner-mute')).dataset.soundOn).toBe('false')
  fireEvent.click(screen.getByTestId('table-settings-close'))
  expect(screen.queryByTestId('table-settings')).toBeNull()
  expect([areLocalMatchesPaused(), screen.getByTestId('path').textContent]).toEqual([false, '/game'])

  fireEvent.click(gear)
  expect((await findElement('table-settings-all')).textContent).toContain('Going there ends this match.')
  fireEvent.click(screen.getByTestId('table-settings-all-control'))
  expect(screen.getByTestId('path').textContent).toBe('/settings')
})

it('the gear calls the handler of the page, if it has one', async () => {
  const onOpenSettings = vi.fn()
  open(onOpenSettings)
  fireEvent.click(await findElement('corner-settings'))
  expect(onOpenSettings).toHaveBeenCalledOnce()
  // The page's handler replaces the built-in one, so the dialog must not open as well.
  expect(screen.queryByTestId('table-settings')).toBeNull()
})
