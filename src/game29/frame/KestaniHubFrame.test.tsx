// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test } from 'vitest'
import { KestaniHubFrame } from './KestaniHubFrame'
import type { KestaniPageName } from './kestaniFrames'

afterEach(cleanup)

const open = (page: KestaniPageName, address = '/kestani29/lobby') =>
  render(
    <MemoryRouter initialEntries={[address]}>
      <KestaniHubFrame page={page}>body</KestaniHubFrame>
    </MemoryRouter>,
  )

test('a page names the tab, and a legal page leaves it the name it had', () => {
  open('trophies').unmount()
  expect(document.title).toBe('Kestani 29 — Trophies · Orvelle Games')
  open('privacy')
  expect(document.title).toBe('Kestani 29 — Trophies · Orvelle Games')
  expect(screen.getByTestId('pps-title').textContent).toBe('Privacy Policy')
  expect(screen.getByTestId('pps-home')).toBeTruthy()
})

test('Bengali words of a subtitle are marked for voices, the English ones beside them are not', () => {
  open('learn')
  const marked = [...document.querySelectorAll('[lang=bn]')].map((run) => run.textContent)
  expect(marked).toEqual(['কেস্তানি ২৯', 'শিখুন'])
})

test.each([
  ['daily', 'kestani29-bottom-dock-daily'],
  ['missions', 'kestani29-bottom-dock-missions'],
])('the dock marks the entry whose part of the page is open: %s', (focus, entry) => {
  open('progression', `/kestani29/progression?focus=${focus}`)
  const marked = [...document.querySelectorAll('[aria-current=page]')]
  expect(marked.map((link) => link.getAttribute('data-testid'))).toEqual([entry])
})

test('each coin has a numeral of its own, so that one that is hidden takes none from the others', () => {
  open('store')
  open('decks')
  const ids = [...document.querySelectorAll('.k29c-coin linearGradient')].map(({ id }) => id)
  expect(new Set(ids).size).toBe(2)
})
