// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter, useLocation } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { InviteListener, TableInvite } from '../../online/invites/tableInviteChannel'
import { Dialog } from '../../shell/controls/Dialog'
import { Link } from '../../shell/history/Link'
import { setLeaveGuard } from '../../shell/history/leaveGuard'
import { LeaveConfirmation } from '../../table/confirm/LeaveConfirmation'
import { FriendInviteToastStack } from './FriendInviteToastStack'

/**
 * Hoisted because the mock factories below use it. They read its fields at each call, so a test
 * can sign the player out or cut the connection halfway through.
 */
const mocks = vi.hoisted(() => ({
  auth: { status: 'authenticated', user: { id: 'me', email: 'nimali.p@example.com' } as object | null },
  isOffline: false,
  listeners: new Set<InviteListener>(),
  sendTableInviteResponse: vi.fn(async () => {}),
}))
vi.mock('../../accounts/session/useAuth', () => ({ useAuth: () => mocks.auth }))
vi.mock('../../online/invites/tableInviteChannel', () => ({
  INVITE_TTL_MS: 60_000,
  sendTableInviteResponse: mocks.sendTableInviteResponse,
  // Keeps the real contract of returning an unsubscribe function, so the size of the set shows
  // whether the component has cleaned up.
  subscribeTableInvites(listener: InviteListener) {
    mocks.listeners.add(listener)
    return () => mocks.listeners.delete(listener)
  },
}))

// Distinguishes a failed lookup (`ok: false`) from a definite answer. Only 'stranger' is
// definitely not a friend.
vi.mock('../../online/invites/readFriendship', () => ({
  readFriendship: async (id: string) => (mocks.isOffline ? { ok: false } : { ok: true, value: id !== 'stranger' }),
}))
vi.mock('../../online/invites/senderProfile', () => ({
  fetchSenderProfile: async (id: string) =>
    id === 'me' ? { name: 'Nimali', photo: null } : { name: 'Ravi', photo: '/photos/ravi.jpg' },
}))

/**
 * The room code follows from the id, so invites with different ids are for different tables unless
 * a test overrides the code. The expiry uses the fake clock at the time of the call.
 */
const invite = (inviteId: string, change: Partial<TableInvite> = {}): TableInvite => ({
  inviteId,
  fromUserId: 'ravi',
  fromDisplayName: 'Ravi',
  fromAvatarUrl: null,
  roomCode: `TABLE${inviteId}`,
  roomId: `TABLE${inviteId}`,
  expiresAt: Date.now() + 60_000,
  ...change,
})
/**
 * The asynchronous `act` lets the mocked friendship and profile lookups finish before the test
 * looks at the page.
 */
const receiveInvites = (...invites: TableInvite[]) =>
  act(async () => {
    for (const { onInvite } of mocks.listeners) for (const invite of invites) onInvite(invite)
  })
const displayedInviteIds = () => screen.queryAllByTestId('friend-invite-toast').map((toast) => toast.dataset.inviteId)

const CurrentUrl = () => {
  const { pathname, search } = useLocation()
  return <output data-testid="here">{pathname + search}</output>
}
/**
 * The links let a test move to another room without remounting the stack. 'A%26B' is the encoded
 * form of the room code 'A&B'.
 */
const page = (path = '/game') => (
  <MemoryRouter initialEntries={[path]}>
    <FriendInviteToastStack />
    <CurrentUrl />
    <Link to="/private-room/OWN111">/private-room/OWN111</Link>
    <Link to="/private-room/A%26B">/private-room/A%26B</Link>
  </MemoryRouter>
)
const currentPath = () => screen.getByTestId('here').textContent

beforeEach(() => {
  // The tests reuse ids such as '1', and an answer remembered from one test would hide that invite
  // in the next.
  localStorage.clear()
  vi.useFakeTimers()
  mocks.sendTableInviteResponse.mockClear()
  mocks.auth = { status: 'authenticated', user: { id: 'me', email: 'nimali.p@example.com' } }
})
afterEach(() => {
  // Unmounts while the fake clock is still installed, so that components clear their timers on the
  // same clock that created them.
  cleanup()
  vi.useRealTimers()
})

test('keeps the newest five invites, without duplicates, until they expire or the player signs out', async () => {
  const { rerender } = render(page())
  expect(screen.queryByTestId('friend-invite-toast-stack')).toBeNull()
  // The copy of invite 1 would last 60 seconds, but the first one expires after 5. Its absence
  // after 6 seconds shows that the copy neither added a toast nor extended the first.
  await receiveInvites(invite('1', { expiresAt: Date.now() + 5000 }), invite('1', { fromDisplayName: 'Other' }))
  expect(screen.getByTestId('friend-invite-toast').textContent).toContain('Ravi invited you')
  await receiveInvites(...['2', '3', '4', '5'].map((id) => invite(id)))
  await act(() => vi.advanceTimersByTimeAsync(6000))
  expect(displayedInviteIds()).toEqual(['2', '3', '4', '5'])
  // Four invites are left, and two more make six. The oldest, '2', has to give way.
  await receiveInvites(invite('6'), invite('7'))
  expect(displayedInviteIds()).toEqual(['3', '4', '5', '6', '7'])
  mocks.auth = { status: 'anonymous', user: null }
  rerender(page())
  expect(displayedInviteIds()).toEqual([])
  // Signing out must also end the subscription, not just hide the toasts.
  expect(mocks.listeners.size).toBe(0)
})

test('the friend receives the response, and "Join Table" opens the table', async () => {
  render(page())
  // The '&' would end the `join` parameter early if the code were put into the URL without
  // encoding.
  await receiveInvites(invite('1'), invite('2', { roomCode: 'A&B' }))
  await act(async () => fireEvent.click(screen.getAllByTestId('friend-invite-toast-decline')[0] as HTMLElement))
  const result = { toSenderUserId: 'ravi', responderUserId: 'me', responderDisplayName: 'Nimali' }
  expect(mocks.sendTableInviteResponse).toHaveBeenLastCalledWith({ ...result, inviteId: '1', decision: 'declined' })
  expect([currentPath(), displayedInviteIds()]).toEqual(['/game', ['2']])
  // The invites have moved, and a repeated tap on "Decline" must not answer the next one.
  fireEvent.click(screen.getByTestId('friend-invite-toast-decline'))
  expect(displayedInviteIds()).toEqual(['2'])
  // Lets the pause for repeated taps end, so that the next click counts.
  vi.advanceTimersByTime(1000)
  await act(async () => fireEvent.click(screen.getByTestId('friend-invite-toast-accept')))
  // The invite is hidden on the way to its table, but it is not answered yet: the call count below
  // still includes only the decline.
  expect([currentPath(), displayedInviteIds()]).toEqual(['/private-table?join=A%26B', []])
  // The server may return the player to the own table, where the player can press "Join Table" again.
  fireEvent.click(screen.getByText('/private-room/OWN111'))
  expect(displayedInviteIds()).toEqual(['2'])
  expect(mocks.sendTableInviteResponse).toHaveBeenCalledTimes(1)
  // Only arriving in the room itself sends 'accepted' and removes the invite for good.
  await act(async () => fireEvent.click(screen.getByText('/private-room/A%26B')))
  expect(mocks.sendTableInviteResponse).toHaveBeenLastCalledWith({ ...result, inviteId: '2', decision: 'accepted' })
  expect(displayedInviteIds()).toEqual([])
})

test('an answered invite stays hidden if it arrives again, also after a reload and on other devices', async () => {
  render(page())
  await receiveInvites(invite('1'), invite('2'), invite('3'))
  await act(async () => fireEvent.click(screen.getAllByTestId('friend-invite-toast-decline')[0] as HTMLElement))
  // The answer comes from 'me', so the player has accepted invite 2 somewhere else. This page must
  // treat it like an answer of its own.
  const answer = { inviteId: '2', toUserId: 'me', toDisplayName: 'Nimali', decision: 'accepted', at: 1 } as const
  await act(async () => {
    for (const { onResponse } of mocks.listeners) onResponse(answer)
  })
  expect(displayedInviteIds()).toEqual(['3'])
  await receiveInvites(invite('1'))
  expect(displayedInviteIds()).toEqual(['3'])
  // Unmounting drops the component's state as a reload would, and only the remembered answers
  // remain. Invite 3 is absent afterwards because nobody sends it again, not because it was
  // answered.
  cleanup()
  render(page())
  await receiveInvites(invite('1'), invite('2'), invite('4'))
  expect(displayedInviteIds()).toEqual(['4'])
})

test('an invite stays until its table closes, also if the friend has accepted another one', async () => {
  render(page())
  await receiveInvites(invite('1'), invite('2'))
  // Here 'ravi' answers an invite with another id. Such a response says nothing about the invites
  // that Ravi has sent to the player.
  const answer = { inviteId: '9', toUserId: 'ravi', toDisplayName: 'Ravi', decision: 'accepted', at: 1 } as const
  for (const { onResponse } of mocks.listeners) await act(async () => onResponse(answer))
  expect(displayedInviteIds()).toEqual(['1', '2'])
  for (const { onWithdrawn } of mocks.listeners) await act(async () => onWithdrawn?.('1'))
  expect(displayedInviteIds()).toEqual(['2'])
})

test('leaving a running private match needs a confirmation, and the invite is accepted only after it', async () => {
  render(page())
  await receiveInvites(invite('1'))
  const request = vi.fn()
  // While a guard is set, navigation is handed to it with the target path instead of taking place.
  const release = setLeaveGuard(request)
  fireEvent.click(screen.getByTestId('friend-invite-toast-accept'))
  expect(request).toHaveBeenCalledWith('/private-table?join=TABLE1')
  expect([currentPath(), displayedInviteIds()]).toEqual(['/game', ['1']])
  // An early response would tell the friend that the player is coming, although the player may
  // still choose to stay.
  expect(mocks.sendTableInviteResponse).not.toHaveBeenCalled()
  // The invite is hidden while the dialog is open. If the player stays in the match, the invite is visible again.
  const { unmount } = render(
    <Dialog>
      <p>Leave the match?</p>
    </Dialog>,
  )
  expect(displayedInviteIds()).toEqual([])
  unmount()
  expect(displayedInviteIds()).toEqual(['1'])
  // Removes the guard, which would otherwise hold up navigation in the tests that follow.
  release()
})

test('the question whether to leave a match for an invite stays when it expires, and disappears when its table closes', async () => {
  render(
    <MemoryRouter initialEntries={['/game']}>
      <FriendInviteToastStack />
      <LeaveConfirmation isMatchRunning lobby="/lobby" />
      <Link to="/lobby">Lobby</Link>
    </MemoryRouter>,
  )
  const accept = async (id: string) => {
    await receiveInvites(invite(id))
    fireEvent.click(screen.getByTestId('friend-invite-toast-accept'))
  }
  await accept('1')
  // One second more than the invite's lifetime of 60 seconds. The next line throws if the question
  // has disappeared with the invite.
  await act(() => vi.advanceTimersByTimeAsync(61_000))
  fireEvent.click(screen.getByTestId('leave-match-stay'))
  await accept('2')
  // Unlike an expired invite, a closed table leaves nothing to join, so the question itself must
  // go.
  for (const { onWithdrawn } of mocks.listeners) await act(async () => onWithdrawn?.('2'))
  expect(screen.queryByTestId('leave-match')).toBeNull()
})

test('an invite that arrives while the connection fails is shown when it is back, unless its table has closed', async () => {
  render(page())
  mocks.isOffline = true
  // Both invites wait, because the friendship cannot be looked up while the connection fails.
  await receiveInvites(invite('1'), invite('2', { roomCode: 'OTHER1' }))
  await act(() => vi.advanceTimersByTimeAsync(10_000))
  // The withdrawal must also reach an invite that is still waiting and was never displayed.
  for (const { onWithdrawn } of mocks.listeners) await act(async () => onWithdrawn?.('2'))
  mocks.isOffline = false
  // Gives the lookup time to be repeated. Only 15 seconds have passed in total, so invite 1 is
  // still valid.
  await act(() => vi.advanceTimersByTimeAsync(5000))
  expect(displayedInviteIds()).toEqual(['1'])
})

test('an invite that a friend sends again replaces the first one, and appears although that was declined', async () => {
  render(page())
  // The three ids differ but the room is the same. In the other tests, invites from the same
  // friend to different rooms stay side by side.
  const [first, second, third] = ['1', '2', '3'].map((id) => invite(id, { roomCode: 'SAME12' })) as TableInvite[]
  await receiveInvites(first)
  await receiveInvites(second)
  expect(displayedInviteIds()).toEqual(['2'])
  await act(async () => fireEvent.click(screen.getByTestId('friend-invite-toast-decline')))
  expect(displayedInviteIds()).toEqual([])
  // The decline was remembered for id '2' only, so a new invite to the same room may appear.
  await receiveInvites(third)
  expect(displayedInviteIds()).toEqual(['3'])
})

test('an invite from a player who is not a friend is not shown', async () => {
  render(page())
  // The second invite shows that the lookups have finished, so the first is missing because of its
  // sender and not because of timing.
  await receiveInvites(invite('1', { fromUserId: 'stranger' }), invite('2'))
  expect(displayedInviteIds()).toEqual(['2'])
})

test('an invite shows the sender’s public profile, not the name that it contains', async () => {
  render(page())
  // The name and photo in the invite differ from those in the mocked profile, so the checks below
  // can tell which source was used.
  await receiveInvites(
    invite('1', { fromDisplayName: 'Velmora', fromAvatarUrl: 'https://elsewhere.example/who-looks.png' }),
  )
  const toast = screen.getByTestId('friend-invite-toast')
  expect(toast.textContent).toContain('Ravi invited you')
  expect(toast.querySelector('img')?.getAttribute('src')).toBe('/photos/ravi.jpg')
})

test('an invite to the current table is not shown', async () => {
  // A table can be named in the path or in the `room` parameter, and both forms must be
  // recognized.
  for (const path of ['/private-room/TABLE1', '/game?room=TABLE1']) {
    render(page(path))
    await receiveInvites(invite('1'), invite('2', { roomCode: 'OTHER1' }))
    expect(displayedInviteIds()).toEqual(['2'])
    // The automatic cleanup runs only after the whole test, so without this the second round would
    // find two pages.
    cleanup()
  }
})

test('an open dialog contains the invite, because elements outside a dialog cannot be clicked', async () => {
  render(page())
  await receiveInvites(invite('1'))
  const { unmount } = render(
    <Dialog testId="open-dialog">
      <p>Settings</p>
    </Dialog>,
  )
  const dialog = screen.getByTestId('open-dialog')
  expect(dialog.contains(screen.getByTestId('friend-invite-toast'))).toBe(true)
  unmount()
  // The variable still refers to the removed dialog element. The toast must be found on the page
  // again, outside of it.
  expect(dialog.contains(screen.getByTestId('friend-invite-toast'))).toBe(false)
  // The toast must still work after moving into the dialog and back.
  fireEvent.click(screen.getByTestId('friend-invite-toast-accept'))
  expect(currentPath()).toBe('/private-table?join=TABLE1')
})
