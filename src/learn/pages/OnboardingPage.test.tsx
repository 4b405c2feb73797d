// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { loadOrCreateGuestIdentity } from '../../accounts/guest/guestIdentity'
import { STARTER_BUNDLE_COINS, STARTER_BUNDLE_XP } from '../../economy/catalogues/prices'
import { loadProgressionState } from '../../economy/progression/progressionRecord'
import { sharedWallet } from '../../economy/wallet/sharedWallets'
import { switchMotionOff } from '../../shell/hooks/useMediaQuery'
import {
  isOnboardingDone,
  markOnboardingCompleted,
  markOnboardingSkipped,
  readOnboardingRecord,
} from '../onboarding/onboardingRecord'
import { OnboardingPage } from './OnboardingPage'

type Stage = {
  initialFrameIndex: number
  onFrameChange: (index: number) => void
  onSkip: () => void
  onFinish: () => void
}
type Answer = { data?: unknown; error?: unknown }

const mocks = vi.hoisted(() => ({
  auth: { status: 'anonymous', user: null as { id: string } | null },
  calls: [] as string[],
  answer: (_name: string): Answer | Promise<Answer> => ({}),
}))
vi.mock('../../accounts/session/authStore', () => ({
  authStore: { getSnapshot: () => mocks.auth },
}))
vi.mock('../../accounts/session/useAuth', async () => {
  const { authStore } = await import('../../accounts/session/authStore')
  return { useAuth: authStore.getSnapshot }
})
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  backendOrUndefined: () => ({
    rpc: async (name: string, args: Record<string, unknown>) => {
      mocks.calls.push([name, ...Object.values(args).slice(0, 1)].join(' '))
      return { data: null, error: null, ...(await mocks.answer(name)) }
    },
  }),
}))
vi.mock('../tutorial/Learn304Stage', () => ({
  Learn304Stage: ({ initialFrameIndex, onFrameChange, onSkip, onFinish }: Stage) => (
    <>
      <button type="button" data-testid="stage-on" onClick={() => onFrameChange(initialFrameIndex + 7)}>
        {initialFrameIndex}
      </button>
      <button type="button" data-testid="stage-skip" onClick={onSkip} />
      <button type="button" data-testid="stage-finish" onClick={onFinish} />
    </>
  ),
}))

// Loads the guided hand before the tests, because loading it can take longer than the timeout of a single test.
beforeAll(async () => {
  open()
  press('onboarding-next')
  await screen.findByTestId('stage-finish')
  cleanup()
})
beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  mocks.auth = { status: 'anonymous', user: null }
  mocks.calls = []
  mocks.answer = () => ({})
})
afterEach(() => {
  cleanup()
  switchMotionOff(false)
  vi.useRealTimers()
})

const signIn = () => {
  mocks.auth = { status: 'authenticated', user: { id: 'ana' } }
}
const flushTimers = (ms = 0) => act(() => vi.advanceTimersByTimeAsync(ms))
const press = (id: string) => fireEvent.click(screen.getByTestId(id))
const text = (id: string) => screen.getByTestId(id).textContent

function open(query = '') {
  const router = createMemoryRouter(
    [
      { path: '/onboarding', element: <OnboardingPage /> },
      { path: '*', element: <p /> },
    ],
    {
      initialEntries: [`/onboarding${query}`],
    },
  )
  render(<RouterProvider router={router} />)
  return {
    at: () => router.state.location.pathname,
    go: (path: string) => act(() => router.navigate(path)),
    back: () => act(() => router.navigate(-1)),
  }
}

const guestWallet = () => sharedWallet(null, loadOrCreateGuestIdentity().guestId).read().wallet
const coins = () => [loadProgressionState().velmoraCoins, guestWallet().coins]

it('guides a guest through welcome, hand and gift to the lobby, and grants the gift once', async () => {
  const page = open()
  const [onDevice, inWallet] = coins()
  press('onboarding-next')
  press('stage-finish')
  press('onboarding-next')
  press('onboarding-next')
  expect(text('onboarding-next')).toBe('Claimed')
  await flushTimers(899)
  expect(page.at()).toBe('/onboarding')
  await flushTimers(1)
  expect(page.at()).toBe('/lobby')
  expect(readOnboardingRecord().completed).toBe(true)
  const after = coins()
  expect(after).toEqual([onDevice, inWallet].map((previous) => Number(previous) + STARTER_BUNDLE_COINS))
  expect(loadProgressionState().ownedCardBacks).toContain('back_crimson_lacquer')
  expect([guestWallet().xp, loadProgressionState().xp], 'one level on every page').toEqual([
    STARTER_BUNDLE_XP,
    STARTER_BUNDLE_XP,
  ])
  expect(mocks.calls).toEqual([])
  cleanup()

  const replay = open('?replay=1&step=complete')
  expect(text('onboarding-subtitle')).toContain('already yours')
  press('onboarding-next')
  await flushTimers()
  expect([replay.at(), coins()]).toEqual(['/lobby', after])
})

it('a visit to the settings keeps the position in the hand, and a new welcome restarts it', async () => {
  const page = open()
  press('onboarding-next')
  press('stage-on')
  await page.go('/settings')
  await page.back()
  expect(text('stage-on')).toBe('7')
  cleanup()

  open('?replay=1')
  press('onboarding-next')
  expect(text('stage-on')).toBe('0')
})

it('skipping opens the lobby, grants nothing, and is reported to the account', async () => {
  signIn()
  const page = open()
  await flushTimers()
  const previous = coins()
  press('onboarding-next')
  press('stage-skip')
  await flushTimers()
  expect([page.at(), readOnboardingRecord().skipped, coins()]).toEqual(['/lobby', true, previous])
  expect(mocks.calls).toEqual([
    'get_onboarding_status_v1',
    'update_onboarding_step_v1 deal_demo',
    'update_onboarding_step_v1 complete',
    'complete_onboarding_v1 true',
  ])
})

it('leaving during the celebration completes the onboarding, keeps the gift, and causes no later redirect', async () => {
  const page = open('?step=complete')
  press('onboarding-next')
  await page.go('/rules')
  await flushTimers(2000)
  expect([page.at(), isOnboardingDone()]).toEqual(['/rules', true])
})

it('with reduced motion the lobby opens immediately, and an account gets the gift only once', async () => {
  switchMotionOff(true)
  signIn()
  mocks.answer = (name) => (name.startsWith('grant') ? { data: [{ reason: 'already_granted' }] } : {})
  const page = open('?step=complete')
  const previous = coins()
  press('onboarding-next')
  await flushTimers()
  expect([page.at(), coins()]).toEqual(['/lobby', previous])
  expect(localStorage.getItem('velmora304.onboarding.starterBundleGranted.v1')).toBe('paid')
})

it.each([
  { name: 'resumes', begins: false, query: '', shown: 'graduation' },
  { name: 'moves nobody who has begun', begins: true, query: '', shown: 'stage' },
  { name: 'leaves a replay at its beginning', begins: false, query: '?replay=1', shown: 'welcome' },
])('the account’s state $name', async ({ begins, query, shown }) => {
  signIn()
  let reply = (_: Answer) => {}
  mocks.answer = (name) => (name.startsWith('get') ? new Promise((resolve) => (reply = resolve)) : {})
  open(query)
  await flushTimers()
  if (begins) press('onboarding-next')
  reply({ data: [{ current_step_id: 'first_win', has_seen: false }] })
  await flushTimers()
  expect(screen.queryByTestId('stage-finish') ? 'stage' : screen.getByTestId('onboarding-page').dataset.step).toBe(
    shown,
  )
})

it.each([markOnboardingCompleted, markOnboardingSkipped])(
  'leaving a replay early keeps the stored record',
  async (mark) => {
    signIn()
    const record = mark()
    const page = open('?replay=1')
    press('onboarding-next')
    await page.go('/lobby')
    expect(readOnboardingRecord()).toEqual(record)
    expect(mocks.calls).not.toContain('reset_onboarding_state_v1')
  },
)
