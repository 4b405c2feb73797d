// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test } from 'vitest'
import { KestaniHubFrame } from './KestaniHubFrame'
import type { KestaniPageName } from './kestaniPageSettings'

// The tests share one document and search all of it, so a frame left from an earlier test would
// add its logo and links to the next result.
afterEach(cleanup)

const open = (page: KestaniPageName, address = '/kestani29/lobby') =>
  render(
    <MemoryRouter initialEntries={[address]}>
      <KestaniHubFrame page={page}>body</KestaniHubFrame>
    </MemoryRouter>,
  )

test('each page sets its own tab title, also a legal page', () => {
  // Unmounted first, because `getByTestId` below fails if two open frames contain the same test
  // id.
  open('trophies').unmount()
  expect(document.title).toBe('Kestani 29 — Trophies · Orvelle Games')
  open('privacy')
  expect(document.title).toBe('Kestani 29 — Privacy Policy · Orvelle Games')
  expect(screen.getByTestId('pps-title').textContent).toBe('Privacy Policy')
  expect(screen.getByTestId('pps-home')).toBeTruthy()
})

test('only the Bengali words of a subtitle have a Bengali `lang` attribute', () => {
  open('learn')
  // The frame itself puts the first name before the subtitle. The dot between the two is not
  // Bengali, so it splits them into two elements.
  const bengaliTexts = [...document.querySelectorAll('[lang=bn]')].map((run) => run.textContent)
  expect(bengaliTexts).toEqual(['কেস্তানি ২৯', 'শিখুন'])
})

test.each([
  ['daily', 'kestani29-bottom-dock-daily'],
  ['missions', 'kestani29-bottom-dock-missions'],
])('the dock marks the entry of the open section: %s', (focus, entry) => {
  // Both cases open the same page, so only `focus` in the address can decide which entry is
  // marked.
  open('progression', `/kestani29/progression?focus=${focus}`)
  const currentLinks = [...document.querySelectorAll('[aria-current=page]')]
  expect(currentLinks.map((link) => link.getAttribute('data-testid'))).toEqual([entry])
})

test('each logo has its own gradient ids, so that hiding one does not affect the others', () => {
  open('store')
  open('decks')
  const ids = [...document.querySelectorAll('.k29c-coin linearGradient')].map(({ id }) => id)
  // Both frames stay open, and the set drops duplicates: a shared id would give 1.
  expect(new Set(ids).size).toBe(2)
})
