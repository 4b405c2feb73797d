// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { DailyBonusCard } from './DailyBonusCard'
import { DailyWheelCard } from './DailyWheelCard'
import { type DailyBonusSnapshot, useDailyBonus } from './useDailyBonus'
import { type DailySpinSnapshot, useDailyWheel } from './useDailyWheel'
import { landingAngle, wheelSlotAt } from './wheelSlots'

type Answer = { data?: unknown; error?: unknown }
/** Pending requests. Each test decides when and how they are answered. */
const requests = vi.hoisted(() => [] as { name: string; answer: (result: Answer) => void }[])
// Replaces one export and keeps the rest of the module. Vitest moves this call above the imports,
// which is why `requests` has to be created with `vi.hoisted`.
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  // The promise stays pending until a test calls `answer`, so the states between request and
  // response can be checked.
  backendOrUndefined: () => ({
    rpc: (name: string) => new Promise((result) => requests.push({ name, answer: result })),
  }),
}))

const calledProcedures = () => requests.map(({ name }) => name)
/**
 * Requests are counted from 0 in the order sent, whatever their procedure. The async `act` lets
 * React finish the updates that follow the answer.
 */
const respond = (request: number, result: Answer) => act(async () => requests[request]?.answer(result))
const row = (columns: object) => ({ data: [{ user_id: 'ana', ...columns }] })

const ANA = { kind: 'member', userId: 'ana' } as const
const OPEN = { claim_date_utc: '2026-05-04', already_claimed_today: false, next_streak_day: 3 }
/**
 * There is no `can_claim` here, so it falls back to false. The bonus is still offered, because the
 * hook decides by `already_claimed_today` alone.
 */
const BONUS_OPEN = row({ ...OPEN, coins_available: 1000, xp_available: 50 })
const BONUS_DONE = row({ ...OPEN, already_claimed_today: true, current_streak_day: 3, next_streak_day: 4 })
const WHEEL_OPEN = row({ spin_date_utc: '2026-05-04', already_spun_today: false, streak_day: 7, last_slot_index: 2 })
const spinRow = (columns: object) => row({ spin_date_utc: '2026-05-04', already_spun_today: true, ...columns })

/**
 * An empty user id stands for a guest.
 */
function Bonus({ userId = 'ana', onClaimed }: { userId?: string; onClaimed?: (snapshot: DailyBonusSnapshot) => void }) {
  const state = useDailyBonus({ identity: userId ? { kind: 'member', userId } : { kind: 'guest' }, onClaimed })
  return <DailyBonusCard state={state} />
}

function Wheel({ onSpun }: { onSpun?: (snapshot: DailySpinSnapshot) => void }) {
  return <DailyWheelCard state={useDailyWheel({ identity: ANA, onSpun })} />
}

/**
 * The router wrapper is there for the links inside the cards, and it also applies to `rerender`.
 */
const publishState = (page: React.ReactNode) => render(page, { wrapper: MemoryRouter })
const text = (testId: string) => screen.getByTestId(testId).textContent
const stateOf = (testId: string) => screen.getByTestId(testId).dataset.state
const press = (testId: string) => fireEvent.click(screen.getByTestId(testId))
const returnToPage = () => act(async () => void document.dispatchEvent(new Event('visibilitychange')))

beforeEach(() => {
  // Emptying the array in place keeps the one that the mocked backend writes to.
  requests.length = 0
  // Removes the override that turns the economy off, which would otherwise reach the next tests.
  sessionStorage.clear()
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

// A claim starts only in the phase `ready`, and the first click has already changed it to
// `claiming`. So the list of procedures holds a single claim.
test('the bonus is claimed only once, even after several clicks', async () => {
  const onClaimed = vi.fn()
  publishState(<Bonus onClaimed={onClaimed} />)
  expect(text('daily-bonus-status')).toBe('Checking Daily Bonus…')
  await respond(0, BONUS_OPEN)
  expect(text('daily-bonus-day')).toBe('Day 3')
  expect(text('daily-bonus-amount')).toBe('+1,000 Velmora Coins · +50 XP')
  press('daily-bonus-claim')
  press('daily-bonus-claim')
  expect(text('daily-bonus-claim')).toBe('Claiming…')
  await respond(1, BONUS_DONE)
  expect(calledProcedures()).toEqual(['get_daily_claim_status_v1', 'claim_daily_bonus_v1'])
  expect(text('daily-bonus')).toContain('Day 3claimed')
  // Reporting the claim cleared its pending mark, so another response that says "claimed" does not
  // call `onClaimed` again.
  await returnToPage()
  await respond(2, BONUS_DONE)
  expect(onClaimed).toHaveBeenCalledOnce()
})

// The failed response leaves the claim marked as requested. The status read by the retry then
// shows the day as done, and this is what triggers `onClaimed`, without a second claim request.
test('a retry finds a claim whose response was lost, and updates the wallet', async () => {
  const onClaimed = vi.fn()
  publishState(<Bonus onClaimed={onClaimed} />)
  await respond(0, BONUS_OPEN)
  press('daily-bonus-claim')
  await respond(1, { error: { code: '', message: 'TypeError: Failed to fetch' } })
  expect(text('daily-bonus-status')).toBe("Couldn't sync Daily Bonus")
  press('daily-bonus-retry')
  expect(onClaimed).not.toHaveBeenCalled()
  await respond(2, BONUS_DONE)
  expect(stateOf('daily-bonus')).toBe('claimed')
  expect(onClaimed).toHaveBeenCalledOnce()
})

test('an open page offers the bonus of the next day automatically', async () => {
  // Midnight in UTC is 8 PM in New York in May, so the expected text proves that the local time
  // zone is used.
  vi.stubEnv('TZ', 'America/New_York')
  // Months count from 0, so this is 4 May, one minute before the UTC day changes. The fake clock
  // must be set before rendering, so that timers started by the page run on it.
  vi.useFakeTimers({ now: Date.UTC(2026, 4, 4, 23, 59) })
  publishState(<Bonus />)
  await respond(0, BONUS_DONE)
  // `\s` also accepts the narrow no-break space that some versions of the locale data put before
  // PM.
  expect(text('daily-bonus-status')).toMatch(/^claimed · next at 8:00\sPM$/)
  // 65 seconds lead to five seconds past midnight.
  await act(() => vi.advanceTimersByTimeAsync(65_000))
  // The reload on a new day is quiet: it leaves the phase at `ready`, so the old state stays
  // visible until the answer arrives.
  expect(stateOf('daily-bonus'), 'while it is being read').toBe('claimed')
  await respond(1, BONUS_OPEN)
  expect(stateOf('daily-bonus')).toBe('available')
})

test('the next player never sees the state of the previous one', async () => {
  const onClaimed = vi.fn()
  const page = publishState(<Bonus onClaimed={onClaimed} />)
  await respond(0, BONUS_OPEN)
  press('daily-bonus-claim')
  page.rerender(<Bonus userId="ben" onClaimed={onClaimed} />)
  expect(stateOf('daily-bonus')).toBe('loading')
  // This answers Ana's claim after Ben has taken over. It must neither fill Ben's card nor report
  // a claim; Ben's own status is request 2, which stays unanswered.
  await respond(1, BONUS_DONE)
  expect(stateOf('daily-bonus')).toBe('loading')
  expect(onClaimed).not.toHaveBeenCalled()
  page.rerender(<Bonus userId="" />)
  expect(text('daily-bonus-status')).toBe('Sign in to claim Daily Bonus')
  // Guests see a link to their own reward on the progression page.
  expect(text('guest-reward-link')).toBe('Guest reward')
  // Ana's status, Ana's claim and Ben's status. The guest adds no request.
  expect(calledProcedures()).toHaveLength(3)
})

// The last row has 101 characters, one over the limit, so it is cut to 100 and gets an ellipsis.
test.each([
  ['no row', { data: [] }, 'Daily Bonus response was empty'],
  ['session expired', { error: { code: '42501', message: 'x' } }, 'Sign-in expired — please sign in again'],
  ['a long message', { error: { code: 'P0001', message: 'x'.repeat(101) } }, `${'x'.repeat(100)}…`],
])('the response "%s" gives an error with its reason', async (_, response, errorMessage) => {
  const { result } = renderHook(() => useDailyBonus({ identity: ANA }))
  await respond(0, response)
  expect(result.current).toMatchObject({ kind: 'error', errorMessage })
})

test('with the economy turned off nothing is shown and no request is sent', () => {
  sessionStorage.setItem('velmora304:economy-override', 'off')
  const page = publishState([<Bonus key="bonus" />, <Wheel key="wheel" />])
  expect(page.container.textContent).toBe('')
  expect(requests).toEqual([])
})

test('the wheel stops at the slot drawn by the backend, and shows the reward', async () => {
  const onSpun = vi.fn()
  publishState(<Wheel onSpun={onSpun} />)
  await respond(0, WHEEL_OPEN)
  press('daily-wheel-spin')
  // The dialog does not appear in the same tick as the click, so the test has to wait for its
  // button.
  await screen.findByTestId('daily-wheel-spin-now')
  expect(calledProcedures(), 'opening the wheel spins nothing').toEqual(['get_daily_spin_status_v1'])
  press('daily-wheel-spin-now')
  expect(screen.getByTestId('daily-wheel-spinning').hasAttribute('disabled')).toBe(true)
  // The backend sends the amount already doubled: 12,000 for a slot labelled 6,000. The page shows
  // it without multiplying.
  await respond(1, spinRow({ last_slot_index: 7, last_awarded_coins: 12000, last_multiplier: 2, streak_day: 7 }))
  const wheel = screen.getByTestId('daily-wheel-face').parentElement
  // Slot 7 lies at 315°, so 45° more brings it to the top: 7 × 360 + 45 = 2565. The inline style
  // holds the final angle at once, so there is no need to wait for the animation.
  expect(wheel?.style.transform).toBe('rotate(2565deg)')
  expect(text('daily-wheel-result-label')).toBe('+12,000 Velmora Coins')
  expect(text('daily-wheel-result-meta')).toBe('Royal 6,000 · Day-7 streak ×2 multiplier')
  expect(text('daily-wheel-amount')).toBe('+12,000 Coins · ×2')
  expect(onSpun).toHaveBeenCalledOnce()
})

test('a failed spin shows a Retry button, which opens the wheel again', async () => {
  publishState(<Wheel />)
  await respond(0, WHEEL_OPEN)
  press('daily-wheel-spin')
  await screen.findByTestId('daily-wheel-spin-now')
  press('daily-wheel-spin-now')
  await respond(1, { error: { code: 'P0001', message: 'no' } })
  // An error state has no snapshot, so the modal renders nothing.
  expect(screen.queryByTestId('daily-wheel-modal')).toBeNull()
  press('daily-wheel-retry')
  // The status read by the retry shows that the day is already spun, so the wheel opens with the
  // reward and not with a spin button.
  await respond(2, spinRow({ last_slot_index: 6, last_awarded_xp: 500, streak_day: 3 }))
  expect(text('daily-wheel-result-label')).toBe('+500 XP')
  const dots = [...screen.getByTestId('daily-wheel-streak-note').querySelectorAll('i')].map((dot) => dot.dataset.state)
  expect(dots).toEqual(['done', 'done', 'today', 'future', 'future', 'future', 'apex'])
})

test('once the connection is back the spin is available, but the wheel does not open by itself', async () => {
  publishState(<Wheel />)
  await respond(0, WHEEL_OPEN)
  press('daily-wheel-spin')
  await screen.findByTestId('daily-wheel-spin-now')
  press('daily-wheel-spin-now')
  await respond(1, { error: { code: '', message: 'TypeError: Failed to fetch' } })
  // Coming back online sends a new status request. After an error this is a full reload, not a
  // quiet one.
  act(() => void window.dispatchEvent(new Event('online')))
  await respond(2, WHEEL_OPEN)
  expect(text('daily-wheel-status')).toBe("Today's spin ready")
  expect(screen.queryByTestId('daily-wheel-modal')).toBeNull()
})

test('every index gives one of the eight slots, and the wheel never turns back', () => {
  // Out-of-range numbers go to the nearest end, fractions are cut off, and values that are not
  // usable numbers give slot 0, even the string '4'.
  expect([9, -3, 2.9, null, '4', Number.NaN].map((index) => wheelSlotAt(index).index)).toEqual([7, 0, 2, 0, 0, 0])
  // The second spin starts from 2565. The smallest angle that passes both checks below is 5265,
  // which is 7.5 turns further.
  const nextDay = landingAngle(3, landingAngle(7))
  expect(nextDay - landingAngle(7)).toBeGreaterThan(7 * 360)
  expect((nextDay + 45 * 3) % 360).toBe(0)
})
