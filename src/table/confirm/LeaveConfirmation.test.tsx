// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { Link } from '../../shell/history/Link'
import { useOpenPage } from '../../shell/history/useOpenPage'
import { areLocalMatchesPaused } from '../match/pauseLocalMatches'
import { LeaveConfirmation } from './LeaveConfirmation'

afterEach(cleanup)

/**
 * Has two ways out, a link and a button that opens a page from code. The third button flips the
 * match state, so pressing it twice ends a match and starts another.
 */
function Table() {
  const openPage = useOpenPage()
  const [isMatchRunning, setMatchRunning] = useState(true)
  return (
    <>
      <Link to="/lobby">Lobby</Link>
      <button type="button" onClick={() => openPage('/settings')}>
        Settings
      </button>
      <button type="button" onClick={() => setMatchRunning(!isMatchRunning)}>
        End or restart
      </button>
      <LeaveConfirmation isMatchRunning={isMatchRunning} lobby="/lobby" />
    </>
  )
}

function openTable() {
  const routes = [
    { path: '/game', element: <Table /> },
    { path: '*', element: null },
  ]
  // The router starts at the last entry, so the table is open and "/about" lies behind it in the
  // history.
  const router = createMemoryRouter(routes, { initialEntries: ['/about', '/game'] })
  render(<RouterProvider router={router} />)
  return { router, path: () => router.state.location.pathname }
}
const press = (name: string) => fireEvent.click(screen.getByText(name), { detail: 1 })
const isAsking = () => screen.queryByTestId('leave-match') !== null

test.each([
  ['Lobby', '/lobby'],
  ['Settings', '/settings'],
])('"%s" asks before it ends the match, which is paused meanwhile', async (control, destination) => {
  const { router, path } = openTable()
  press(control)
  expect([path(), isAsking(), areLocalMatchesPaused()]).toEqual(['/game', true, true])
  press('STAY IN MATCH')
  expect([path(), isAsking(), areLocalMatchesPaused()]).toEqual(['/game', false, false])
  press(control)
  press('LEAVE MATCH')
  // The pause ends here without STAY, because leaving unmounts the table and the cleanup of its
  // effect lifts the pause.
  expect([path(), areLocalMatchesPaused()]).toEqual([destination, false])
  // Back reaches "/about" only because the destination has replaced "/game". If it had been added
  // instead, Back would open the table again and start a new match.
  await act(() => router.navigate(-1))
  expect(path()).toBe('/about')
})

test('the browser asks before a reload ends the match, but not after its end, on other pages and in the phone app', () => {
  // `dispatchEvent` returns false when a listener has cancelled the event, which is how a page
  // makes the browser ask. The negation turns that into true.
  const doesBrowserAsk = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }))
  openTable()
  expect(doesBrowserAsk()).toBe(true)
  press('End or restart')
  expect(doesBrowserAsk()).toBe(false)
  press('End or restart')
  expect(doesBrowserAsk()).toBe(true)
  press('Lobby')
  press('LEAVE MATCH')
  expect(doesBrowserAsk()).toBe(false)

  vi.stubGlobal('Capacitor', { isNativePlatform: () => true })
  openTable()
  expect(doesBrowserAsk()).toBe(false)
  vi.unstubAllGlobals()
})

test('the question closes when the match ends, and the exit then leaves at once', () => {
  const { path } = openTable()
  press('Lobby')
  // The end of the match runs the cleanup of the leave guard, which also clears the chosen
  // destination.
  press('End or restart')
  expect(isAsking()).toBe(false)
  // A restart must not bring the old question back, so it is not enough to hide the dialog while
  // no match runs.
  press('End or restart')
  expect(isAsking()).toBe(false)
  press('End or restart')
  press('Lobby')
  expect(path()).toBe('/lobby')
})
