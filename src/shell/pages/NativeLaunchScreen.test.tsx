// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter, Route, Routes, useLocation } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { LaunchAuthStatus } from './launchRouteFor'
import { LAUNCH_TIMEOUT_MS, NativeLaunchScreen } from './NativeLaunchScreen'

// The fake clock must be in place before a test renders, or the screen would start real timers.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

/**
 * Stands outside the routes, so it still shows the path after the launch screen is gone.
 */
const Address = () => <output data-testid="address">{useLocation().pathname}</output>
/**
 * Null means that no onboarding is due. The catch-all route renders nothing, so any destination is
 * accepted.
 */
const launch = (authStatus: LaunchAuthStatus, onboarding: string | null = null, from = '/launch') => (
  <MemoryRouter initialEntries={[from]}>
    <Address />
    <Routes>
      <Route
        path="/launch"
        element={<NativeLaunchScreen authStatus={authStatus} onboardingRedirect={() => onboarding} />}
      />
      <Route path="*" element={null} />
    </Routes>
  </MemoryRouter>
)
const wait = (ms: number) => act(() => vi.advanceTimersByTime(ms))
const address = () => screen.getByTestId('address').textContent
const failed = () => screen.queryByTestId('native-launch-retry') !== null

// The checks at 690 and 710 ms enclose the minimum time. An anonymous player goes to /signin even
// if onboarding is due.
test.each([
  ['authenticated', null, '/lobby'],
  ['authenticated', '/onboarding', '/onboarding'],
  ['anonymous', '/onboarding', '/signin'],
  ['disabled', null, '/signin'],
] as const)('%s with onboarding at %s opens %s after the minimum time', (status, onboarding, path) => {
  render(launch(status, onboarding))
  wait(690)
  expect(address()).toBe('/launch')
  wait(20)
  expect(address()).toBe(path)
})

test('after a timeout the player can retry, and a late result still opens the next page', () => {
  const { rerender } = render(launch('loading'))
  wait(LAUNCH_TIMEOUT_MS - 10)
  expect(failed()).toBe(false)
  wait(20)
  expect(failed()).toBe(true)
  // The rerender keeps the same screen mounted. The minimum time is long over, so no further
  // waiting is needed.
  rerender(launch('anonymous'))
  wait(0)
  expect(address()).toBe('/signin')
})

test.each([
  ['timeout', null, '/lobby'],
  ['error', '/onboarding', '/onboarding'],
] as const)('without a connection (%s, onboarding at %s) the second button opens %s', (status, onboarding, path) => {
  render(launch(status, onboarding))
  // The button opens the page at once, without the clock moving.
  fireEvent.click(screen.getByRole('button', { name: 'Play offline' }))
  expect(address()).toBe(path)
})

test('a player who opened the app by a link stays on the link’s page, also while that page is loading', () => {
  render(launch('anonymous'))
  // Only the browser's address changes, while the router stays at /launch, as when the link's page
  // is still loading.
  window.history.replaceState(null, '', '/r/ABC123')
  wait(1000)
  expect(address()).toBe('/launch')
  window.history.replaceState(null, '', '/')
})

// The hold suppresses both the retry button after the timeout and the move to the lobby.
test('with launch-hold=1 the launch screen stays', () => {
  const { rerender } = render(launch('loading', null, '/launch?launch-hold=1'))
  wait(LAUNCH_TIMEOUT_MS + 1000)
  rerender(launch('authenticated', null, '/launch?launch-hold=1'))
  wait(1000)
  expect([address(), failed()]).toEqual(['/launch', false])
})
