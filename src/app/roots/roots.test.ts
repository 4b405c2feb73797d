// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { saveLastPrivateRoom } from '../../online/room/privateRoomSession'
import { setLeaveGuard } from '../../shell/history/leaveGuard'
import { installInviteDeepLinks, parseInviteDeepLink } from './inviteDeepLinks'
import { syncOnboardingWithServer } from './onboardingSync'
import { openInvite } from './openInvite'
import { detectSigninProvider } from './signinProvider'

// Vitest moves this call above the imports, so the link parser already sees these two hosts when
// it loads.
vi.mock('../../shell/product/hosts', () => ({ LINK_HOSTS: ['play.example', 'www.play.example'] }))

// The code is taken from the path without decoding it, so `%ff`, which is not valid UTF-8, cannot
// throw: its percent sign is encoded once more and gives `%25ff`. The case of the code is kept,
// while the host is compared in lower case.
test.each([
  ['https://play.example/r/abc123', '/r/abc123'],
  ['https://WWW.play.example/r/ABC123/?from=app#top', '/r/ABC123?from=app#top'],
  ['http://play.example/r/ABC123', null],
  ['https://elsewhere.example/r/ABC123', null],
  ['https://play.example/r/ABC/123', null],
  ['https://play.example/r/%20', null],
  ['https://play.example/r/%ff', '/r/%25ff'],
  ['https://play.example/private-table?join=abc123', '/r/abc123'],
  ['https://play.example/private-table?tab=join', null],
  ['https://play.example/lobby', null],
  ['not an address', null],
])('the app link %s opens %s', (url, path) => expect(parseInviteDeepLink(url)).toBe(path))

// The launch URL is handled while the installation is still awaited. The event follows within the
// 2000 ms in which a repeated URL is dropped.
test('the same link from the launch URL and from an event is handled once', async () => {
  const navigate = vi.fn()
  // Holds the listener that the installation registers, so that the test can play the part of the
  // phone and report a link.
  let open: (link: { url: string }) => void = () => {}
  const remove = vi.fn(async () => {})
  const url = 'https://play.example/r/ABC123'
  const stop = await installInviteDeepLinks({
    navigate,
    appPlugin: {
      addListener: (_event, listener) => {
        open = listener
        // A plain object instead of a promise is enough, because the installation awaits whatever
        // it gets.
        return { remove }
      },
      getLaunchUrl: async () => ({ url }),
    },
  })
  open({ url })
  expect(navigate.mock.calls).toEqual([['/r/ABC123']])
  await stop()
  expect(remove).toHaveBeenCalled()
})

test('a link needs a confirmation to leave a running match, and does nothing if its table is already open', () => {
  const [ask, navigate] = [vi.fn(), vi.fn()]
  const seat = { playerId: 'P1', reconnectToken: 't', isHost: true, displayName: 'Ann' } as const
  // The address alone does not count as sitting at the table. A saved room for the code is needed
  // too, otherwise the first link below would reach the guard.
  saveLastPrivateRoom({ ...seat, roomId: 'ABC123', tableCode: 'ABC123' })
  window.history.replaceState(null, '', '/game?room=ABC123')
  const release = setLeaveGuard(ask)
  // The code is in lower case here and in upper case in the address. It matches because the code
  // is upper-cased before the comparison, and the link's own query is left out of it.
  openInvite('/r/abc123?from=friend', navigate)
  openInvite('/r/DEF456', navigate)
  release()
  // The first link stops before the guard is asked. The second reaches it, and while the guard is
  // set the link does not navigate by itself.
  expect([ask.mock.calls, navigate.mock.calls]).toEqual([[['/r/DEF456']], []])
  openInvite('/r/DEF456', navigate)
  expect(navigate).toHaveBeenCalledExactlyOnceWith('/r/DEF456')
})

/**
 * Only the skip has a time, so this row must be written to the device as skipped and not as
 * completed.
 */
const seenOnboarding = { has_seen: true, completed_at: null, skipped_at: '2026-01-01T00:00:00Z' }
test.each([
  {
    name: 'the account skipped, the device knows nothing',
    row: seenOnboarding,
    local: [false, false],
    path: '/onboarding',
    action: 'pull_and_redirect',
    wrote: 'skipped',
  },
  {
    name: 'elsewhere the page stays',
    row: { has_seen: true, completed_at: 'x' },
    local: [false, false],
    path: '/lobby',
    action: 'pull_from_server',
    wrote: 'completed',
  },
  {
    name: 'a guest who finished signs in to a new account',
    row: { has_seen: false },
    local: [true, false],
    path: '/lobby',
    action: 'push_to_server',
    wrote: null,
  },
  { name: 'both agree', row: seenOnboarding, local: [true, false], path: '/lobby', action: 'noop', wrote: null },
  { name: 'the backend refuses', row: null, local: [true, false], path: '/lobby', action: 'rpc_error', wrote: null },
])('onboarding sync: $name', async ({ row, local, path, action, wrote }) => {
  // Records each procedure with its arguments as text, so that a push can be told from the mere
  // reading of the status.
  const calls: string[] = []
  let writtenText: string | null = null
  let went: string | null = null
  const result = await syncOnboardingWithServer({
    getUserId: () => 'u1',
    getClient: () => ({
      rpc: async (name, args) => {
        calls.push(`${name} ${JSON.stringify(args ?? {})}`)
        // A null row stands for a refusal: the answer carries an error and no data, which must end
        // in `rpc_error` without touching the device.
        return row ? { data: [row], error: null } : { data: null, error: { message: 'no' } }
      },
    }),
    readLocal: () => ({ completed: local[0] ?? false, skipped: local[1] ?? false }),
    writeLocalComplete: () => {
      writtenText = 'completed'
    },
    writeLocalSkipped: () => {
      writtenText = 'skipped'
    },
    navigate: (to) => {
      went = to
    },
    currentPath: path,
  })
  // Only `pull_and_redirect` may navigate. In the other rows `went` has to stay null, even where
  // the device was written.
  expect([result.action, writtenText, went]).toEqual([action, wrote, action === 'pull_and_redirect' ? '/lobby' : null])
  // Checked in both directions: the push must happen in the one row that expects it, and in no
  // other, such as the one where both sides agree.
  expect(calls.includes('complete_onboarding_v1 {"p_skipped":false}')).toBe(action === 'push_to_server')
})

test('an onboarding status that arrives after a sign-out does not change the record of the next player', async () => {
  let userId: string | null = 'u1'
  const write = vi.fn()
  await syncOnboardingWithServer({
    getUserId: () => userId,
    getClient: () => ({
      async rpc() {
        // The sign-out falls between the two checks of the user: the first one sees `u1`, the
        // second one null.
        userId = null
        return { data: [{ has_seen: true, completed_at: 'then' }], error: null }
      },
    }),
    // An empty device and a finished account on the onboarding page would otherwise lead to a
    // write and a redirect. One mock serves all three callbacks, so either effect fails the test.
    readLocal: () => ({ completed: false, skipped: false }),
    writeLocalComplete: write,
    writeLocalSkipped: write,
    navigate: write,
    currentPath: '/onboarding',
  })
  expect(write).not.toHaveBeenCalled()
})

// In the third row `sso` is not a known provider, so the email decides, as the session has no
// phone. The last two rows have nothing to go by and give undefined.
test.each([
  [{ app_metadata: { provider: 'Google' } }, null, 'google'],
  [{ app_metadata: { providers: ['facebook'] } }, null, 'facebook'],
  [{ email: 'a@b.c', app_metadata: { provider: 'sso' } }, { user: {} }, 'email'],
  [{ phone: '94771234567' }, { user: { phone: '94771234567' } }, 'phone'],
  [{}, null, undefined],
  [null, null, undefined],
])('%j with the session %j signed in with %s', (user, session, provider) =>
  expect(detectSigninProvider(user, session)).toBe(provider),
)
