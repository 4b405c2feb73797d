// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { createMemoryRouter, MemoryRouter, RouterProvider } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { equipDeck } from '../../economy/decks/deckStore'
import { openKestaniTable } from '../page/kestaniTable'
import { KESTANI_PREFS_DEFAULTS, saveKestaniPrefs } from '../prefs/kestaniPrefs'
import { KestaniGamePage } from './KestaniGamePage'
// Loaded beforehand: here it would keep the table waiting.
import '../../table/settings/TableSettings'

vi.mock(import('../page/kestaniTable'), async (load) => {
  const original = await load()
  return { ...original, openKestaniTable: vi.fn(original.openKestaniTable) }
})

beforeEach(() => {
  localStorage.clear()
  vi.stubGlobal('fetch', () => new Promise(() => {}))
})
afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

test('the table of 29 wears the deck that its player has put on, and its own felt instead of that of 304', () => {
  render(<KestaniGamePage />, { wrapper: MemoryRouter })
  const deck = () => screen.getByTestId('game-viewport').dataset.deck
  expect(deck()).toBe('default')
  act(() => void equipDeck('sapphire_brass'))
  expect(deck()).toBe('sapphire_brass')
})

test('"Reduce motion" of 29 stills its table and all that style sheets move there, and the switch at the table says so', async () => {
  saveKestaniPrefs({ ...KESTANI_PREFS_DEFAULTS, reduceMotion: true })
  const sheet = document.head.appendChild(document.createElement('style'))
  sheet.textContent = '@media (prefers-reduced-motion: reduce) { .pt-card { animation: none } }'
  const [rule] = sheet.sheet?.cssRules ?? []
  const isStill = () => (rule as CSSMediaRule).media.mediaText !== '(prefers-reduced-motion: reduce)'
  render(<KestaniGamePage />, { wrapper: MemoryRouter })
  expect(isStill()).toBe(true)

  const shown = (id: string) => screen.findByTestId(id, {}, { timeout: 10_000 })
  fireEvent.click(await shown('corner-settings'))
  const control = await shown('settings-sound-reduced-motion-control')
  const isOn = () => control.getAttribute('aria-checked')
  expect(isOn()).toBe('true')
  fireEvent.click(control)
  expect([isOn(), isStill()]).toEqual(['false', false])
})

test.each([
  ['the first match', 0, '', ['Casual', 'Casual', 'Casual']],
  ['a later one', 1, '', ['Casual', 'Pro', 'Elite']],
  ['a first one against others', 0, '?tier=elite', ['Elite', 'Elite', 'Elite']],
])('in %s the right company sits there', (_, matchesPlayed, query, strengths) => {
  localStorage.setItem('kestani29.careerStats.v1', JSON.stringify({ matchesPlayed }))
  const routes = [{ path: '/kestani29/play', element: <KestaniGamePage /> }]
  render(<RouterProvider router={createMemoryRouter(routes, { initialEntries: [`/kestani29/play${query}`] })} />)
  const { match } = vi.mocked(openKestaniTable).mock.results.at(-1)?.value ?? {}
  expect(match.players.flatMap(({ botTier }: { botTier?: string }) => botTier ?? [])).toEqual(strengths)
})

test('whoever leaves for the lobby while the last trick still lies there is dealt no new match by Back', async () => {
  const { match, ...table } = openKestaniTable()
  const over = { ...match, phase: 'MATCH_OVER', matchWinnerTeam: 'A', matchPoints: { A: 4, B: 0 } } as const
  vi.mocked(openKestaniTable).mockReturnValueOnce({ ...table, match: over, scene: null })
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
