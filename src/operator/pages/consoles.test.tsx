// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import type { ComponentType } from 'react'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { AdsOperatorConsole } from './AdsOperatorConsole'
import { ClosedTestingMonitorPage } from './ClosedTestingMonitorPage'

type Answer = { data: unknown; error: unknown }
/**
 * Created with `vi.hoisted` because Vitest moves the `vi.mock` calls above the imports, where an
 * ordinary constant wouldn't be initialised yet. The tests steer the mocks by changing this
 * object: who is signed in, what each procedure answers, and which requests were made.
 */
const house = vi.hoisted(() => ({
  userId: 'ann' as string | null,
  answers: {} as Record<string, unknown>,
  asked: [] as { name: string; args?: Record<string, unknown> }[],
}))
vi.mock('../../accounts/session/useAuth', () => ({
  useAuth: () => ({
    status: house.userId ? 'authenticated' : 'anonymous',
    user: house.userId ? { id: house.userId } : null,
    error: null,
  }),
}))
// Tester status is granted throughout, so the session alone decides about access in these tests.
vi.mock('../../economy/testers/useInternalTester', () => ({
  useInternalTester: () => ({ status: 'tester', error: null }),
}))
// Keeps the real exports of the module and replaces only the access to the client.
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  backendOrUndefined: () => ({
    rpc: async (name: string, args?: Record<string, unknown>): Promise<Answer> => {
      house.asked.push({ name, args })
      const data = house.answers[name]
      // A procedure without an entry in `answers` fails. Tests simulate an outage by leaving the
      // entry out.
      return data === undefined ? { data: null, error: { code: 'XX000', message: 'down' } } : { data, error: null }
    },
  }),
}))

const serveConfig = (changes = {}) => ({
  kill_switch_global: false,
  kill_switch_per_placement: {},
  holdout_percent: 0,
  operator_notes: null,
  ...changes,
})

/** Renders a console page, and returns a function that renders it again. */
async function open(Page: ComponentType) {
  // Builds new elements on each call. React could skip the page if it got the identical element
  // again, and a changed `house.userId` would go unnoticed.
  const draw = () => (
    <MemoryRouter>
      <Page />
    </MemoryRouter>
  )
  const { rerender } = render(draw())
  // Lets the first responses arrive, so tests start from a settled page.
  await pass(0)
  return () => rerender(draw())
}
/**
 * Moves the fake clock and also runs the promises that become due, inside `act`, so that React has
 * rendered the results afterwards.
 */
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
const text = (testId: string) => screen.getByTestId(testId).textContent
const press = async (...testIds: string[]) => {
  // Looks up each element just before its click, so a click may open the view that contains the
  // next one. Responses are awaited only once, after the last click.
  for (const testId of testIds) fireEvent.click(screen.getByTestId(testId))
  await pass(0)
}

beforeEach(() => {
  vi.useFakeTimers()
  // Changes the object in place, because the mocks hold a reference to it.
  Object.assign(house, { userId: 'ann', asked: [], answers: {} })
})
afterEach(() => {
  // Unmounts while the fake timers are still installed, so that components clear their timers on
  // the same clock that created them.
  cleanup()
  vi.useRealTimers()
})

test('when the session ends, an open console hides all testers’ data', async () => {
  house.answers.closed_testing_cohort_v1 = {
    window_days: 14,
    window_start: '',
    window_end: '',
    generated_at: '',
    min_cohort: 12,
    cohort_size: 1,
    active_today_count: 1,
    at_risk_count: 0,
    verdict: 'healthy',
    roster: [{ user_id: 'bob', email: 'bob@example.com', signed_up_on: '2026-05-20' }],
    day_grid: [],
  }
  const reopenedPage = await open(ClosedTestingMonitorPage)
  expect(document.body.textContent).toContain('bob@example.com')
  house.userId = null
  // The mocked session can't announce its change, so the page must be rendered again by hand.
  reopenedPage()
  expect(document.body.textContent).not.toContain('bob@example.com')
  expect(screen.queryByTestId('founder-closed-testing-signin-required')).not.toBeNull()
  const request = house.asked.length
  // Five times the refresh interval of 60 s. An unchanged number of requests shows that polling
  // has stopped and not merely that its results are hidden.
  await pass(300_000)
  expect(house.asked).toHaveLength(request)
})

test('unsaved edits survive a refresh, and another operator’s stop is shown and kept', async () => {
  house.answers = { get_ad_serve_config_v1: serveConfig(), get_ad_funnel_summary_authd_v1: [] }
  await open(AdsOperatorConsole)
  await press('fa-tile-holdout')
  fireEvent.change(screen.getByTestId('fa-operator-notes'), { target: { value: 'Half a sent' } })
  // Plays the part of another operator. The console learns of it through its refresh after 60 s,
  // while the note is still being edited.
  house.answers.get_ad_serve_config_v1 = serveConfig({ kill_switch_per_placement: { lobby_daily_chest: true } })
  await pass(60_000)
  expect(screen.getByTestId<HTMLTextAreaElement>('fa-operator-notes').value).toBe('Half a sent')
  expect(text('fa-tile-pp')).toContain('1/4')

  // No time passes before Apply, so the console hasn't seen this global stop when it saves.
  house.answers.get_ad_serve_config_v1 = serveConfig({ kill_switch_global: true })
  house.answers.set_ad_serve_config_authd_v1 = serveConfig({ kill_switch_global: true })
  await press('fa-apply')
  // Only the edited note is sent with a value. The untouched fields go out as null or an empty
  // object, so the request carries no outdated "false" that could cancel the other operator's
  // stop.
  expect(house.asked.find(({ name }) => name.startsWith('set_'))?.args).toMatchObject({
    p_kill_switch_global: null,
    p_kill_switch_per_placement: {},
    p_holdout_percent: null,
    p_operator_notes: 'Half a sent',
  })
})

test('a switch that is set back is not an edit, even if another operator changes it later', async () => {
  house.answers = { get_ad_serve_config_v1: serveConfig(), get_ad_funnel_summary_authd_v1: [] }
  await open(AdsOperatorConsole)
  // The second toggle returns the switch to its loaded value, which must leave nothing to apply.
  await press('fa-tile-global', 'fa-toggle-global', 'fa-toggle-global')
  expect(screen.getByTestId<HTMLButtonElement>('fa-apply').disabled).toBe(true)
  house.answers.get_ad_serve_config_v1 = serveConfig({ kill_switch_global: true })
  await pass(60_000)
  // The remote value shows through, because the console holds no edit of its own for this switch.
  expect(text('fa-tile-global-state')).toBe('OFF')
  expect(screen.getByTestId<HTMLButtonElement>('fa-apply').disabled).toBe(true)
})

test('before the first response the console shows no values', async () => {
  // `answers` is empty, so every request fails and the console never receives a value.
  await open(AdsOperatorConsole)
  expect(['fa-tile-global-state', 'fa-tile-events'].map(text)).toEqual(['—', '—'])
  expect(document.body.textContent).toContain('Failed to load operator data.')
  expect(document.body.textContent).not.toMatch(/Live ·|in sync|active/)
})

test('the result of Apply is visible even if the statistics cannot be loaded', async () => {
  // Leaves out the funnel procedure, so only the statistics fail while loading and saving the
  // configuration succeed.
  house.answers = {
    get_ad_serve_config_v1: serveConfig(),
    set_ad_serve_config_authd_v1: serveConfig({ kill_switch_global: true }),
  }
  await open(AdsOperatorConsole)
  await press('fa-tile-global', 'fa-toggle-global')
  await press('fa-apply')
  expect(text('fa-status')).toBe('Saved — change is live within seconds.')
  expect(document.body.textContent).toContain('Failed to load operator data.')
})
