// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { createMemoryRouter, MemoryRouter, RouterProvider } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { equipDeck } from '../../economy/decks/deckStore'
import { takeKestaniMatchSummary } from '../handOff/matchSummary'
import { createKestaniTable } from '../page/kestaniTable'
import { KESTANI_PREFS_DEFAULTS, saveKestaniPrefs } from '../prefs/kestaniPrefs'
import { KestaniGamePage } from './KestaniGamePage'
// The settings are normally loaded on demand, which could take longer than the test's timeout.
import '../../table/settings/TableSettings'

vi.mock(import('../page/kestaniTable'), async (load) => {
  const original = await load()
  return { ...original, createKestaniTable: vi.fn(original.createKestaniTable) }
})

beforeEach(() => {
  localStorage.clear()
  vi.stubGlobal('fetch', () => new Promise(() => {}))
})
afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

test('the table shows the equipped deck, and its own design instead of the default deck of 304', () => {
  render(<KestaniGamePage />, { wrapper: MemoryRouter })
  const deck = () => screen.getByTestId('game-viewport').dataset.deck
  expect(deck()).toBe('default')
  act(() => void equipDeck('sapphire_brass'))
  expect(deck()).toBe('sapphire_brass')
})

test('"Reduce motion" stops all animations at the table, and the switch in its settings reflects this', async () => {
  saveKestaniPrefs({ ...KESTANI_PREFS_DEFAULTS, reduceMotion: true })
  const sheet = document.head.appendChild(document.createElement('style'))
  sheet.textContent = '@media (prefers-reduced-motion: reduce) { .pt-card { animation: none } }'
  const [rule] = sheet.sheet?.cssRules ?? []
  const isMotionOff = () => (rule as CSSMediaRule).media.mediaText !== '(prefers-reduced-motion: reduce)'
  render(<KestaniGamePage />, { wrapper: MemoryRouter })
  expect(isMotionOff()).toBe(true)

  fireEvent.click(await screen.findByTestId('corner-settings'))
  const control = await screen.findByTestId('settings-sound-reduced-motion-control')
  const isOn = () => control.getAttribute('aria-checked')
  expect(isOn()).toBe('true')
  fireEvent.click(control)
  expect([isOn(), isMotionOff()]).toEqual(['false', false])
})

test.each([
  ['the first match', 0, '', ['Casual', 'Casual', 'Casual']],
  ['a later match', 1, '', ['Casual', 'Pro', 'Elite']],
  ['a first match with a selected level', 0, '?tier=elite', ['Elite', 'Elite', 'Elite']],
])('the bots have the right level in %s', (_, matchesPlayed, query, strengths) => {
  localStorage.setItem('kestani29.careerStats.v1', JSON.stringify({ matchesPlayed }))
  const routes = [{ path: '/kestani29/play', element: <KestaniGamePage /> }]
  render(<RouterProvider router={createMemoryRouter(routes, { initialEntries: [`/kestani29/play${query}`] })} />)
  const { match } = vi.mocked(createKestaniTable).mock.results.at(-1)?.value ?? {}
  expect(match.players.flatMap(({ botTier }: { botTier?: string }) => botTier ?? [])).toEqual(strengths)
})

test.each([
  ['a newcomer meets better opponents after the first match', '', undefined],
  ['a chosen level stays', '?tier=casual', 'Casual'],
])('in a rematch, %s', (_, query, tier) => {
  const { match, ...table } = createKestaniTable()
  const finishedMatch = { ...match, phase: 'MATCH_OVER', matchWinnerTeam: 'A', matchPoints: { A: 4, B: 0 } } as const
  vi.mocked(createKestaniTable).mockReturnValueOnce({ ...table, match: finishedMatch, scene: null })
  render(<KestaniGamePage />, {
    wrapper: ({ children }) => <MemoryRouter initialEntries={[`/kestani29/play${query}`]}>{children}</MemoryRouter>,
  })
  cleanup()
  const summary = takeKestaniMatchSummary()
  expect(summary).not.toBeNull()
  expect(summary?.tier).toBe(tier)
})

test('Back does not start a new match if the player left for the lobby during the last trick', async () => {
  const { match, ...table } = createKestaniTable()
  const finishedMatch = { ...match, phase: 'MATCH_OVER', matchWinnerTeam: 'A', matchPoints: { A: 4, B: 0 } } as const
  vi.mocked(createKestaniTable).mockReturnValueOnce({ ...table, match: finishedMatch, scene: null })
  const routes = [
    { path: '/kestani29/play', element: <KestaniGamePage /> },
    { path: '*', element: null },
  ]
  const router = createMemoryRouter(routes, { initialEntries: ['/kestani29', '/kestani29/play'] })
  render(<RouterProvider router={router} />)
  fireEvent.click(screen.getByTestId('pps-back'))
  expect(router.state.location.pathname).toBe('/kestani29/lobby')
  await act(() => router.navigate(-1))
  expect(router.state.location.pathname).toBe('/kestani29')
})
