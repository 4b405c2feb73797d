// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { FirstWinPushPrompt } from './FirstWinPushPrompt'
import { notificationRecord, patchNotificationRecord, setNotificationsEnabled } from './notificationPrefsStore'
import {
  type NotificationEvent,
  type NotificationPermissionState,
  transitionNotificationState,
} from './notificationState'
import { deferOpenExplanation, setNotifications, syncPushRegistration } from './pushOptIn'
import { readLastPushToken, revokeNotificationToken } from './pushTokens'
import { useNotificationSettings } from './useNotificationSettings'

/**
 * Created with `vi.hoisted` because Vitest moves `vi.mock` calls above the imports, where ordinary
 * constants do not exist yet. Tests change the fields of this one object, so the mocks below see
 * each new player.
 */
const auth = vi.hoisted(() => ({ status: 'authenticated', user: { id: 'ana' } as { id: string } | null }))
vi.mock('../../accounts/session/authStore', () => ({
  authStore: { getSnapshot: () => auth },
}))
// This `useAuth` reads the object but subscribes to nothing. A component notices another player
// only when it renders again.
vi.mock('../../accounts/session/useAuth', async () => {
  const { authStore } = await import('../../accounts/session/authStore')
  return { useAuth: authStore.getSnapshot }
})

const rpc = vi.hoisted(() => vi.fn())
// The rest of the module stays real. Only the client is replaced, so that `rpc` records each
// request to the backend.
vi.mock('../../shell/backend/backend', async (original) => ({
  ...(await original<object>()),
  backendOrUndefined: () => ({ rpc }),
}))

/** The permission and the token that the fake phone returns. */
const phone = vi.hoisted(() => ({ permission: 'granted', token: 'token-1' as string | null }))
/**
 * Acts as the phone. `addListener` keeps the 'registration' listener in `tell`, and `register`
 * calls it at once with the token. This works because `waitForToken` adds its listeners before it
 * registers. With a `null` token no event comes, as on a phone without a network.
 */
const plugin = vi.hoisted(() => ({
  tell: (_: { value: string }) => {},
  requestPermissions: vi.fn(async () => ({ receive: phone.permission })),
  checkPermissions: vi.fn(async () => ({ receive: phone.permission })),
  async register() {
    if (phone.token) plugin.tell({ value: phone.token })
  },
  async addListener(event: string, listener: (event: { value: string }) => void) {
    if (event === 'registration') plugin.tell = listener
    return { remove: async () => {} }
  },
}))
vi.mock('@capacitor/push-notifications', () => ({ PushNotifications: plugin }))

const PREFERENCES_KEY = 'velmora304.notif.prefs.v1'
const currentState = () => notificationRecord.read().state
/**
 * Returns the arguments of each call to one backend function, in call order, and leaves out calls
 * to other functions.
 */
const calls = (name: string) => rpc.mock.calls.filter(([called]) => called === name).map(([, args]) => args)
/**
 * Advancing by 0 ms lets pending promises and due timers finish without coming near the ten-second
 * token timeout.
 */
const flushTimers = () => act(() => vi.advanceTimersByTimeAsync(0))

beforeEach(() => {
  vi.useFakeTimers()
  localStorage.clear()
  notificationRecord.clear()
  Object.assign(phone, { permission: 'granted', token: 'token-1' })
  Object.assign(auth, { status: 'authenticated', user: { id: 'ana' } })
  // The reset also drops one-time answers that an earlier test queued but did not use. Afterwards
  // each request succeeds unless a test says otherwise.
  rpc.mockReset().mockResolvedValue({ data: [{ id: 7, created: true }], error: null })
  // `hasNativePush` requires that the plugin offers a method called `register`, so the fake app
  // has to list it.
  const PluginHeaders = [{ name: 'PushNotifications', methods: [{ name: 'register' }] }]
  // Set before each test, so that the empty value from the test of a deployment without
  // notifications does not carry over.
  vi.stubEnv('VITE_PUSH_PHONE_APP', '1')
  vi.stubGlobal('Capacitor', { isNativePlatform: () => true, getPlatform: () => 'android', PluginHeaders })
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
  vi.unstubAllGlobals()
  // Clears the recorded calls but keeps the implementations, so `toHaveBeenCalledOnce` counts
  // within one test and the fake plugin goes on working.
  vi.clearAllMocks()
})

// The first and last rows are events that do not apply to the state, so the state stays as it was.
test.each<[NotificationPermissionState, NotificationEvent, NotificationPermissionState]>([
  ['uninitialized', 'userOptedIn', 'uninitialized'],
  ['user_deferred', 'showPrePermission', 'explained_shown'],
  ['explained_shown', 'userDeferred', 'user_deferred'],
  ['user_opted_in', 'systemDenied', 'system_denied'],
  ['system_denied', 'userOptedIn', 'system_blocked'],
  ['system_granted', 'systemDenied', 'system_granted'],
])('the state %s after the event %s becomes %s', (state, event, next) =>
  expect(transitionNotificationState(state, event)).toBe(next),
)

// The first three records are rejected as a whole: broken JSON, an unknown state, and a number
// where a boolean is required. The last lacks quiet hours, which are filled in without losing its
// state or main switch.
test.each([
  ['not JSON', 'uninitialized'],
  [JSON.stringify({ state: 'perhaps', preferences: {}, firstWinPromptSeen: false }), 'uninitialized'],
  [JSON.stringify({ state: 'system_granted', preferences: {}, firstWinPromptSeen: 1 }), 'uninitialized'],
  [
    JSON.stringify({ state: 'user_deferred', preferences: { masterEnabled: true }, firstWinPromptSeen: true }),
    'user_deferred',
  ],
])('the stored record %s is parsed as %s', (text, state) => {
  localStorage.setItem(PREFERENCES_KEY, text)
  const record = notificationRecord.read()
  expect(record.state).toBe(state)
  expect(record.preferences.quietHours).toEqual({ startHour: 23, endHour: 7 })
  // Only the accepted record has the main switch on. The rejected ones fall back to the default,
  // which is off.
  expect(record.preferences.masterEnabled).toBe(state === 'user_deferred')
})

test('in the settings: shows the explanation, requests the permission, and registers the token with the backend', async () => {
  const { result } = renderHook(useNotificationSettings)
  expect(result.current.access).toBe('off')
  act(() => result.current.enable())
  expect(currentState()).toBe('explained_shown')
  // The first `enable` shows just the explanation. The phone's dialog may follow only after the
  // player has agreed there.
  expect(plugin.requestPermissions).not.toHaveBeenCalled()
  render(result.current.sheet)
  fireEvent.click(screen.getByTestId('notification-pre-permission-sheet-enable'))
  expect(result.current.access).toBe('asking')
  await flushTimers()
  expect(result.current).toMatchObject({ access: 'on', preferences: { masterEnabled: true } })
  expect(calls('register_notification_token_v1')).toEqual([
    { p_platform: 'fcm-android', p_token: 'token-1', p_device_label: 'android' },
  ])
})

// `registerNativePush` reports both answers as 'refused', so the same steps must hold for both.
test.each(['denied', 'prompt-with-rationale'])(
  'a denied permission (%s) can be granted later, in the phone’s settings or in a new dialog',
  async (denied) => {
    patchNotificationRecord({ state: 'explained_shown' })
    phone.permission = denied
    const { result } = renderHook(useNotificationSettings)
    act(() => result.current.enable())
    render(result.current.sheet)
    fireEvent.click(screen.getByTestId('notification-pre-permission-sheet-enable'))
    await flushTimers()
    expect(result.current.access).toBe('blocked')
    // Stands for the next start of the app. The single request counted below is the one from the
    // sheet's button.
    await act(syncPushRegistration)
    expect(plugin.requestPermissions, 'the next start does not ask again').toHaveBeenCalledOnce()
    act(() => result.current.enable())
    await flushTimers()
    expect(result.current.access).toBe('blocked')
    // Now the player has allowed notifications in the phone's settings. A sync alone is enough to
    // notice it.
    phone.permission = 'granted'
    await act(syncPushRegistration)
    expect(result.current.access).toBe('on')
  },
)

test('without a network the request times out after ten seconds, and Enable stays usable', async () => {
  patchNotificationRecord({ state: 'user_opted_in' })
  // The fake phone then sends no event, so `waitForToken` ends only through its timer.
  phone.token = null
  const { result } = renderHook(useNotificationSettings)
  act(() => result.current.enable())
  // One millisecond before the limit of 10,000 the request is still running. The next millisecond
  // ends it, and without a token there is nothing to send to the backend.
  await act(() => vi.advanceTimersByTimeAsync(9999))
  expect(result.current.access).toBe('asking')
  await act(() => vi.advanceTimersByTimeAsync(1))
  expect(result.current.access).toBe('off')
  expect(rpc).not.toHaveBeenCalled()
})

// The answer 'prompt' means that the player made no choice. The state stays 'user_opted_in' and
// does not become a denial, which leaves the way open for another dialog.
test('after the permission dialog was only dismissed, it can be shown again', async () => {
  patchNotificationRecord({ state: 'user_opted_in' })
  phone.permission = 'prompt'
  const { result } = renderHook(useNotificationSettings)
  act(() => result.current.enable())
  await flushTimers()
  expect([result.current.access, currentState()]).toEqual(['off', 'user_opted_in'])
})

// Four syncs lead to three registrations: the first for Ana, none for the repetition, one for Ben
// with the same token, and one for Ben's new token.
test('a device is registered again only for a new token or another player', async () => {
  patchNotificationRecord({ state: 'system_granted' })
  setNotificationsEnabled(true)
  await syncPushRegistration()
  await syncPushRegistration()
  expect(calls('register_notification_token_v1')).toHaveLength(1)
  auth.user = { id: 'ben' }
  await syncPushRegistration()
  phone.token = 'token-2'
  await syncPushRegistration()
  expect(calls('register_notification_token_v1').map(({ p_token }) => p_token)).toEqual([
    'token-1',
    'token-1',
    'token-2',
  ])
  expect(plugin.requestPermissions, 'nobody is asked out of the blue').not.toHaveBeenCalled()
})

test('turning notifications off removes the token only after the backend has confirmed it', async () => {
  // No token has been registered yet, so there is nothing to revoke and the backend is not called.
  await revokeNotificationToken()
  expect(rpc).not.toHaveBeenCalled()
  patchNotificationRecord({ state: 'system_granted' })
  await setNotifications(true)
  // The backend reports a failure as a resolved answer with `error` set, not as a rejected
  // promise. The token must survive this, or nothing could remove it later.
  rpc.mockResolvedValueOnce({ data: null, error: { message: 'busy' } })
  await setNotifications(false)
  expect(readLastPushToken()).toBe('token-1')
  auth.user = { id: 'ben' }
  // Forgets the calls made for Ana but keeps the default answer, so the list below holds just the
  // requests made after Ben signed in.
  rpc.mockClear()
  await syncPushRegistration()
  await syncPushRegistration()
  expect(
    rpc.mock.calls.map(([name]) => name),
    'the next player takes over the token, and removes it',
  ).toEqual(['register_notification_token_v1', 'revoke_notification_token_v1'])
  expect(readLastPushToken()).toBeNull()
})

test('a sign-out also removes a token whose registration is still running', async () => {
  let respond = () => {}
  rpc.mockReturnValueOnce(
    new Promise((resolve) => {
      respond = () => resolve({ data: [{ id: 7, created: true }], error: null })
    }),
  )
  patchNotificationRecord({ state: 'system_granted' })
  const registration = setNotifications(true)
  // Lets the registration get as far as its backend request, which stays open until `respond` is
  // called. The removal on the next line thus starts while the registration is unanswered.
  await flushTimers()
  const removal = revokeNotificationToken()
  respond()
  await Promise.all([registration, removal])
  // The removal must still find the token, although the registration had not been answered when
  // the removal began.
  expect(calls('revoke_notification_token_v1')).toEqual([{ p_token: 'token-1' }])
  expect(readLastPushToken()).toBeNull()
})

test('closing the page with the explanation open counts as "Maybe later"', () => {
  patchNotificationRecord({ state: 'explained_shown' })
  deferOpenExplanation()
  expect(currentState()).toBe('user_deferred')
})

/**
 * Each call renders a new prompt with its own `onDecision`, so the exact call counts below apply
 * to one prompt.
 */
const openPromptAfterWin = (wonMatches = 1) => {
  const onDecision = vi.fn()
  render(<FirstWinPushPrompt wonMatches={wonMatches} onDecision={onDecision} />)
  return onDecision
}

test('the first win offers notifications once', async () => {
  const onDecision = openPromptAfterWin()
  fireEvent.click(screen.getByTestId('first-win-push-prompt-defer'))
  expect(onDecision).toHaveBeenCalledExactlyOnceWith('deferred')
  expect(notificationRecord.read()).toMatchObject({ state: 'user_deferred', firstWinPromptSeen: true })
  cleanup()
  // The state 'user_deferred' alone would permit another offer. It is `firstWinPromptSeen` that
  // prevents it, which is why resetting that flag below brings the prompt back.
  expect(openPromptAfterWin()).toHaveBeenCalledExactlyOnceWith('skipped')
  cleanup()
  patchNotificationRecord({ firstWinPromptSeen: false })
  openPromptAfterWin()
  fireEvent.click(screen.getByTestId('first-win-push-prompt-enable'))
  await flushTimers()
  expect(notificationRecord.read()).toMatchObject({ state: 'system_granted', firstWinPromptSeen: true })
})

test('after a reload the offer waits until the player’s identity is known', () => {
  Object.assign(auth, { status: 'loading', user: null })
  const page = render(<FirstWinPushPrompt wonMatches={1} />)
  expect(screen.queryByTestId('first-win-push-prompt')).toBeNull()
  Object.assign(auth, { status: 'authenticated', user: { id: 'ana' } })
  // The explicit rerender is needed because the fake `useAuth` does not announce changes. The
  // prompt had made no decision while the identity was unknown, so it can still open now.
  page.rerender(<FirstWinPushPrompt wonMatches={1} />)
  expect(screen.queryByTestId('first-win-push-prompt')).not.toBeNull()
})

// Each row breaks one condition of the offer and leaves the others met. Rows without a third value
// use one won match, the default of `openPromptAfterWin`.
test.each<[string, () => void, number?]>([
  ['another win', () => {}, 2],
  ['a guest', () => Object.assign(auth, { status: 'anonymous', user: null })],
  ['a browser without push support', () => vi.stubGlobal('Capacitor', undefined)],
  ['a deployment that sends no notifications', () => vi.stubEnv('VITE_PUSH_PHONE_APP', '')],
  ['a player who was asked before', () => void patchNotificationRecord({ state: 'system_denied' })],
])('%s gets no offer', (_, prepare, wonMatches) => {
  prepare()
  expect(openPromptAfterWin(wonMatches)).toHaveBeenCalledExactlyOnceWith('skipped')
  expect(screen.queryByTestId('first-win-push-prompt')).toBeNull()
})

test('a permission that the system has withdrawn is noticed, and requested again', async () => {
  patchNotificationRecord({ state: 'system_granted' })
  setNotificationsEnabled(true)
  const { result } = renderHook(useNotificationSettings)
  phone.permission = 'prompt'
  // With `false` the sync may check the permission but not ask for it. It finds that the
  // permission is gone and switches access to 'off' without a dialog.
  await act(() => syncPushRegistration(false))
  expect(result.current.access).toBe('off')
  expect(plugin.requestPermissions).not.toHaveBeenCalled()
  act(() => result.current.enable())
  render(result.current.sheet)
  phone.permission = 'granted'
  fireEvent.click(screen.getByTestId('notification-pre-permission-sheet-enable'))
  await flushTimers()
  expect(result.current.access).toBe('on')
})

test('after a sign-out whose response was lost, the next sign-in registers the device again', async () => {
  patchNotificationRecord({ state: 'system_granted' })
  setNotificationsEnabled(true)
  await syncPushRegistration()
  // The request fails on its way, so the device cannot know whether the backend removed the token.
  rpc.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  await revokeNotificationToken()
  await syncPushRegistration()
  // Normally a second sync for the same player and token sends nothing. After the unanswered
  // removal it has to register again, because the backend may have dropped the device.
  expect(calls('register_notification_token_v1')).toHaveLength(2)
})

test('a late response to a sign-out does not forget that the next player has registered the device', async () => {
  patchNotificationRecord({ state: 'system_granted' })
  setNotificationsEnabled(true)
  await syncPushRegistration()
  let respond = () => {}
  rpc.mockReturnValueOnce(
    new Promise((resolve) => {
      respond = () => resolve({ data: { ok: true }, error: null })
    }),
  )
  const removal = revokeNotificationToken()
  // The removal must send its request first, because the delayed answer goes to whichever `rpc`
  // call comes next. Without this line Ben's registration could receive it.
  await flushTimers()
  auth.user = { id: 'ben' }
  await syncPushRegistration()
  respond()
  await removal
  await revokeNotificationToken()
  // One call is from Ana's sign-out and one from Ben's. If Ana's late answer had erased the token
  // that Ben registered, the second removal would find none and send nothing.
  expect(calls('revoke_notification_token_v1'), 'Ben can remove it').toHaveLength(2)
})
