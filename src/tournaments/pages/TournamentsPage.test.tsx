// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen, within } from '@testing-library/react'
import { MemoryRouter, useLocation } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { TournamentsPage } from './TournamentsPage'

vi.mock('../../shell/music/useMusicTrack', () => ({ useMusicTrack: vi.fn() }))
const server = vi.hoisted(() => ({ time: '' }))
vi.mock('../../shell/backend/procedure', async (original) => {
  const { callProcedure, ...rest } = await original<typeof import('../../shell/backend/procedure')>()
  const callServer: typeof callProcedure = (name, args, schema, options) => {
    const client = { rpc: async () => ({ data: server.time, error: null }) }
    return callProcedure(name, args, schema, server.time && name === 'app_now' ? { ...options, client } : options)
  }
  return { ...rest, callProcedure: callServer }
})

beforeEach(() => void vi.useFakeTimers({ now: Date.parse('2026-06-14T12:00:00Z'), toFake: ['Date'] }))
afterEach(() => {
  cleanup()
  vi.useRealTimers()
  server.time = ''
})

const CurrentUrl = () => {
  const { pathname, search } = useLocation()
  return <output data-testid="address">{pathname + search}</output>
}
const open = async (query: string) => {
  await act(async () => {
    render(
      <MemoryRouter initialEntries={[`/tournaments${query}`]}>
        <TournamentsPage />
        <CurrentUrl />
      </MemoryRouter>,
    )
  })
}
const press = (id: string) => fireEvent.click(screen.getByTestId(id))
const text = (id: string) => screen.getByTestId(id).textContent

test.each([
  ['', true, false],
  ['?event=nothing&dev=true', true, false],
  ['?dev=1', true, true],
  ['?event=fathers-day&dev=1', false, false],
])('with the query "%s" the overview is shown: %s, developer tools: %s', async (query, isHub, hasTools) => {
  await open(query)
  expect(screen.queryByTestId('tournaments-pager') !== null).toBe(isHub)
  expect(screen.queryByTestId('tournaments-premium-dock') !== null).toBe(isHub)
  expect(screen.queryByTestId('event-detail-view') !== null).toBe(!isHub)
  expect(screen.queryByTestId('tournaments-actions') !== null).toBe(hasTools)
})

test('a guest is asked to sign in, not to buy coins', async () => {
  await open('?event=grand-opening')
  press('event-detail-enter')
  expect(text('entry-confirm-error')).toBe('Sign in to enter — guests can preview only.')
  press('entry-confirm-sign-in')
  expect(text('address')).toBe('/signin')
})

test('before the open round starts, players cannot pay', async () => {
  await open('?event=fathers-day')
  press('event-detail-enter')
  expect(text('entry-confirm-notice')).toBe("This phase isn't accepting entries.")
  press('entry-confirm-cancel')
  expect(screen.queryByTestId('entry-confirm-panel')).toBeNull()
  press('event-detail-back')
  expect(text('address')).toBe('/tournaments')
})

test('a device clock that is hours ahead does not close an open cup', async () => {
  server.time = '2026-06-14T12:00:00.123456+00:00'
  vi.setSystemTime('2026-06-18T03:00:00Z')
  await open('?event=grand-opening')
  expect(text('event-detail-status')).toBe('Open Round · Live')
  press('event-detail-enter')
  expect(screen.queryByTestId('entry-confirm-notice')).toBeNull()
})

test('the demo can be played from the registration to the winner', async () => {
  await open('?dev=1')
  fireEvent.change(screen.getByTestId('tournaments-displayname'), { target: { value: 'Anna' } })
  press('tournaments-register')
  press('tournaments-close')
  const bracket = within(screen.getByTestId('tournaments-bracket'))
  expect(bracket.getAllByRole('heading', { level: 3 }).map((heading) => heading.textContent)).toEqual([
    'Round 1',
    'Quarterfinals',
    'Semifinals',
    'Final',
  ])
  for (let left = 15; left > 0; left--) fireEvent.click(bracket.getAllByRole('button', { name: / wins$/ })[0]!)
  expect(text('tournaments-status')).toBe('completed')
  expect(bracket.getAllByText('Anna').every((name) => name.parentElement?.dataset.winner === 'true')).toBe(true)
})
