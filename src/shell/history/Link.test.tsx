// @vitest-environment happy-dom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter, useLocation } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { Link } from './Link'

afterEach(cleanup)

/**
 * Shows the router's location as text. An `output` element has the implicit role `status`, by
 * which `press` finds it. Missing state adds nothing, because the trailing space is trimmed.
 */
function Here() {
  const { pathname, search, state } = useLocation()
  return <output>{`${pathname}${search} ${state ?? ''}`.trim()}</output>
}

/** Clicks a link on /store?tab=coins. Returns the resulting URL and whether the browser handled the click itself. */
function press(link: Partial<Parameters<typeof Link>[0]>, how = {}) {
  render(
    <MemoryRouter initialEntries={['/store?tab=coins']}>
      <Here />
      <Link to="/decks" {...link}>
        Go
      </Link>
    </MemoryRouter>,
  )
  // `fireEvent.click` returns false if a handler prevented the default action, which `Link` does
  // when it navigates itself.
  const isBrowsers = fireEvent.click(screen.getByText('Go'), how)
  return [screen.getByRole('status').textContent, isBrowsers ? 'by the browser' : 'here']
}

// Each row holds the title, the link's props, the click's properties, the expected location and
// who handled the click. A target without a leading slash is resolved against `/store`, so the
// script URL becomes a harmless path below it.
test.each([
  ['opens a page', {}, {}, '/decks', 'here'],
  ['passes state to the page', { state: 'won' }, {}, '/decks won', 'here'],
  ['changes the query of the current page', { to: '?tab=gems' }, {}, '/store?tab=gems', 'here'],
  ['opens a new tab with Ctrl', {}, { ctrlKey: true }, '/store?tab=coins', 'by the browser'],
  ['reloads the application', { reloadDocument: true }, {}, '/store?tab=coins', 'by the browser'],
  ['runs no script', { to: 'javascript:alert(1)' }, {}, '/store/javascript:alert(1)', 'here'],
  ['never leaves the site', { to: '//elsewhere.example/x' }, {}, '/elsewhere.example/x', 'here'],
])('a link %s', (_, link, how, place, follower) => {
  expect(press(link, how)).toEqual([place, follower])
})

test('a click handler can prevent the navigation', () => {
  const onClick = vi.fn((event) => event.preventDefault())
  // Only the location is compared: the handler's own `preventDefault` would make the second value
  // "here" in any case.
  expect(press({ onClick })[0]).toBe('/store?tab=coins')
  expect(onClick).toHaveBeenCalledOnce()
})
