// @vitest-environment happy-dom
import { cleanup, render, screen } from '@testing-library/react'
import type { ReactElement } from 'react'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { GuestWelcome } from '../../accounts/guest/GuestWelcome'
import { MatchesSection } from '../../accounts/profile/MatchesSection'
import { ShortcutDock } from '../../lobby/hub/ShortcutDock'
import { TestIdPrefixContext } from '../../shell/product/testIds'
import { LegalPager } from '../legal/LegalPager'
import { bengali, heading } from '../legal/legalText'
import { AboutBody } from './AboutBody'
import { SupportBody } from './SupportBody'

// The path has to be in place before a component renders, because the expected name and links are
// those of the product under `/kestani29`.
beforeEach(() => window.history.replaceState({}, '', '/kestani29/about'))
// Unmounts what the test rendered, since `getByTestId` throws when leftovers make an id match
// twice, and resets the path for whatever runs next.
afterEach(() => {
  cleanup()
  window.history.replaceState({}, '', '/')
})

const back = { to: '/kestani29/lobby', label: 'Back to lobby' }
const hero = { logo: null, text: '' }
const SIGN_IN_COPY = {
  signIn: 'Sign in',
  eyebrow: '',
  title: '',
  subtitle: '',
  start: 'Play',
  instant: 'Match',
  disclaimer: '',
}

/**
 * Each key is the test id that its element must show, without the product's prefix. Creating the
 * elements here runs none of the components; that happens in `render`, after `beforeEach` has set
 * the path.
 */
const BODIES: Record<string, ReactElement> = {
  'about-page-body': <AboutBody {...{ back, hero }} game="" legalDesc="" />,
  'sp-body': (
    <SupportBody
      {...{ back, hero }}
      title="Support"
      testIdPrefix="sp"
      bodyId="sp-body"
      faq={[]}
      faqDesc=""
      reportDesc=""
      reportedGame="Kestani 29 (kestani29)"
      versionRow="App"
    />
  ),
  'guest-play-page': (
    <GuestWelcome brand="" copy={SIGN_IN_COPY} testIds={{ language: 'l', brand: 'b', signIn: 's' }}>
      {null}
    </GuestWelcome>
  ),
  'lobby-dock': <ShortcutDock listName="all" />,
  matches: (
    <MatchesSection
      isGuest
      gameId="kestani29"
      copy={{ emptyText: '', guest: '' }}
      testIds={{ heading: 'heading', matches: 'list', ghosts: 'matches' }}
    />
  ),
  pager: (
    <LegalPager
      policy={{
        title: 'Terms',
        date: '2026-05-15',
        testId: 'terms',
        pagerTestId: 'pager',
        pagerLabel: 'Terms',
        sections: [{ testId: 'end', blocks: [heading('Changes'), bengali('ব্যবহার শর্তাবলি')] }],
      }}
    />
  ),
}

test.each(Object.keys(BODIES))('%s uses the name, pages and test ids of the second product', (testId) => {
  const { container } = render(
    <TestIdPrefixContext value="kestani29-">
      <MemoryRouter>{BODIES[testId]}</MemoryRouter>
    </TestIdPrefixContext>,
  )
  // The context value is put before the bare id, so "pager" is looked up as "kestani29-pager".
  expect(screen.getByTestId(`kestani29-${testId}`)).toBeTruthy()
  // `textContent` leaves attributes out, so the labels for screen readers are collected separately
  // and checked together with the visible text.
  const names = [...container.querySelectorAll('[aria-label]')].map((element) => element.getAttribute('aria-label'))
  expect(`${container.textContent} ${names}`).not.toMatch(/Velmora/)
  // Selects only links that begin with a slash. Absolute addresses and mail links are not pages of
  // the product and are left out.
  const paths = [...container.querySelectorAll('a[href^="/"]')].map((link) => link.getAttribute('href'))
  // Comparing the offending paths with an empty list makes a failure print them. A body without
  // such links passes.
  expect(paths.filter((path) => !path?.startsWith('/kestani29'))).toEqual([])
})

test('a report contains game and version, and the e-mail to support has the same text', () => {
  render(<MemoryRouter>{BODIES['sp-body']}</MemoryRouter>)
  // No prefix context surrounds this render, so the id is looked up bare.
  const lines = screen.getByTestId('sp-report-template').textContent?.split('\n') ?? []
  // Game, description, steps, expected, actual and build.
  expect(lines).toHaveLength(6)
  expect(lines[0]).toBe('Game:         Kestani 29 (kestani29)')
  // Labels fill a column of 14 characters and the value starts at index 14. "Steps:" is 6
  // characters and needs 8 spaces, "Description:" is 12 and needs 2.
  expect(lines.map((line) => line.slice(0, 14).trimEnd().endsWith(':') && line[14] !== ' ')).not.toContain(false)
  expect(lines[5]).toMatch(/^Build: {8}Kestani 29 v1\.0 · build /)
  const mailQuery = new URL(screen.getByTestId('sp-mail-link').getAttribute('href') ?? '')
  // Reading the parameter decodes it, so this covers both the encoding of spaces and the changed
  // line breaks.
  expect(mailQuery.searchParams.get('body')).toBe(lines.join('\r\n'))
})
