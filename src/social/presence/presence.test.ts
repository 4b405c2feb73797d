/*
 * Tests the path of a status from one player's page to a friend's snapshot. Two presence stores
 * talk over a test backend, each with its own sender, while other tests give a sender a fake
 * channel to control the responses. The remaining tests cover the friends query and the pure
 * functions that choose a route label and reduce several entries to one per player. The two
 * players are created once for the file, so what a test leaves in the backend is there for the
 * next one.
 */
import { afterAll, expect, test, vi } from 'vitest'
import { startWithTwoPlayers } from '../../../server/backend/startWithTwoPlayers'
import { fetchHasFriends } from './hasFriends'
import { presenceRouteLabel, toPresenceSnapshot } from './presenceEntry'
import { createPresenceSender } from './presenceSender'
import { createPresenceStore } from './presenceStore'

const { ann, bob } = await startWithTwoPlayers()
afterAll(() => vi.unstubAllGlobals())

/** The test backend closes the channel after too many updates in one second. */
const WINDOW_MS = 1100

// The steps build on each other: each one starts from the status that Bob saw last.
test('friends see whether a player is online, in a game, away, disconnected or signed out', async () => {
  const page = Object.assign(new EventTarget(), { visibilityState: 'visible' })
  vi.stubGlobal('document', page)
  vi.stubGlobal('window', new EventTarget())
  // The store reads visibilityState inside the event handler, so the value must change before the
  // event is sent.
  const show = (visibilityState: string) => {
    page.visibilityState = visibilityState
    page.dispatchEvent(new Event('visibilitychange'))
  }
  // A sender holds one connection and the times of its updates, so each store needs its own. The
  // short window replaces the default of 30 seconds, or a held-back update would take too long to
  // arrive.
  const atAnn = createPresenceStore(() => ann.client, createPresenceSender(WINDOW_MS))
  const atBob = createPresenceStore(() => bob.client, createPresenceSender(WINDOW_MS))
  // Repeats the check until it passes, because updates arrive with a delay. The snapshot is read
  // again each time, as every sync replaces the whole map. An expected value of undefined means
  // that Ann is offline.
  const bobSeesAnn = (expected: object | undefined) =>
    vi.waitFor(() => {
      const entry = atBob.getPresenceSnapshot().get(ann.id)
      if (expected) expect(entry).toMatchObject(expected)
      else expect(entry).toBeUndefined()
    })

  atBob.joinPresence(bob.id, 'lobby')
  atAnn.joinPresence(ann.id, 'lobby')
  await bobSeesAnn({ userId: ann.id, status: 'online', routeLabel: 'lobby' })
  const toldBob = vi.fn()
  const stopCounting = atBob.subscribePresence(toldBob)
  // The first three labels all give the status "online", which looks like the published lobby
  // entry, so only "game" is sent and Bob's store changes once.
  for (const page of ['friends', 'other', 'lobby', 'game'] as const) atAnn.joinPresence(ann.id, page)
  await bobSeesAnn({ status: 'in_game', routeLabel: 'game' })
  expect(toldBob, 'moves that change nothing for friends are not sent').toHaveBeenCalledOnce()
  stopCounting()
  show('hidden')
  await bobSeesAnn({ status: 'away', routeLabel: 'game' })
  show('visible')
  await bobSeesAnn({ status: 'in_game' })

  await ann.client.realtime.disconnect()
  await bobSeesAnn(undefined)
  // The route changes while there is no connection. The session keeps it, and the entry built
  // after the new join contains "friends" instead of "game".
  atAnn.joinPresence(ann.id, 'friends')
  ann.client.realtime.connect()
  await bobSeesAnn({ status: 'online', routeLabel: 'friends' })

  atAnn.leavePresence()
  // Leaving empties the player's own snapshot at once, without waiting for the backend.
  expect(atAnn.getPresenceSnapshot().size).toBe(0)
  await bobSeesAnn(undefined)
  // The player signs in again on the same page, right after signing out.
  atAnn.joinPresence(ann.id, 'lobby')
  await bobSeesAnn({ routeLabel: 'lobby' })
  // Somebody who switches between the game and a messenger changes the status many times.
  const channel = ann.client.getChannels()[0]
  // Makes 20 status changes in a short time. The sender lets at most four updates through per
  // window and keeps only the latest entry for later, so the "game" entry below still arrives.
  for (let n = 0; n < 10; n += 1) {
    for (const state of ['hidden', 'visible']) show(state)
    await new Promise((resolve) => setTimeout(resolve, 10))
  }
  atAnn.joinPresence(ann.id, 'game')
  await bobSeesAnn({ status: 'in_game' })
  expect(ann.client.getChannels(), 'the backend has not closed the channel').toEqual([channel])
  atAnn.leavePresence()
  atBob.leavePresence()
})

test('an entry that the backend has refused is sent again with the next heartbeat', async () => {
  const track = vi.fn(async () => 'error')
  const sender = createPresenceSender()
  const entry = { userId: 'ann', status: 'online', routeLabel: 'lobby', since: 1 } as const
  // The sender calls nothing but track on a channel, so an object with this one method is enough.
  sender.connect({ track } as never, entry)
  await vi.waitFor(() => expect(track).toHaveBeenCalledOnce())
  track.mockResolvedValue('ok')
  // The first heartbeat repeats the refused entry, because the known entry is still null. The
  // second finds the same status already accepted and sends nothing, which makes two calls in all.
  for (let heartbeat = 0; heartbeat < 2; heartbeat += 1) {
    await Promise.resolve()
    // The copy matters: the sender compares entries by identity to notice one that came in during
    // an update.
    sender.send({ ...entry })
  }
  await vi.waitFor(() => expect(track).toHaveBeenCalledTimes(2))
})

test('an update without a response may have arrived, so the next status is sent in any case', async () => {
  const track = vi.fn(async () => 'ok')
  const sender = createPresenceSender()
  const entry = { userId: 'ann', status: 'online', routeLabel: 'lobby', since: 1 } as const
  sender.connect({ track } as never, entry)
  await vi.waitFor(() => expect(track).toHaveBeenCalledOnce())
  track.mockResolvedValueOnce('timed out')
  sender.send({ ...entry, status: 'in_game', routeLabel: 'game' })
  await vi.waitFor(() => expect(track).toHaveBeenCalledTimes(2))
  // This entry looks like the first one, which was accepted. If the sender still took that one as
  // known after the timeout, it would skip this call, and friends could go on seeing "in_game".
  sender.send({ ...entry })
  await vi.waitFor(() => expect(track).toHaveBeenCalledTimes(3))
  expect(track).toHaveBeenLastCalledWith(entry)
})

test('a pending friend request counts as having friends, for both players', async () => {
  // Each player asks with their own client. The single request below matches Ann as its sender and
  // Bob as its receiver.
  const answers = () => Promise.all([ann, bob].map(({ id, client }) => fetchHasFriends(id, client)))
  expect(await answers()).toEqual([false, false].map((value) => ({ ok: true, value })))
  await ann.client.from('friend_requests').insert({ from_user_id: ann.id, to_user_id: bob.id, status: 'pending' })
  expect(await answers()).toEqual([true, true].map((value) => ({ ok: true, value })))
  await bob.client.from('friend_requests').update({ status: 'declined' }).eq('to_user_id', bob.id)
  expect(await answers()).toEqual([false, false].map((value) => ({ ok: true, value })))
})

test('a game in one tab counts more than a hidden lobby in another, and the user id comes from the backend', () => {
  const state = {
    ann: [
      { userId: 'bob', status: 'online', since: 5 },
      { status: 'in_game', since: 7 },
      { status: 'away', since: 9 },
    ],
    // This page was in a game when it lost its former connection.
    cat: [
      { status: 'in_game', since: 3, page: 'p1' },
      { status: 'away', since: 8, page: 'p1' },
      { status: 'online', since: 2, page: 'p2' },
    ],
    odd: [{ status: 'asleep', since: 'yesterday' }, null],
    gone: [],
  }
  // For "ann", the game outranks the newer "away", and the key replaces the id "bob". For "cat",
  // page p1 has a newer entry (8 over 3), so its game is dropped, and "online" from p2 outranks
  // "away". For "odd", unreadable fields get their defaults and null is dropped. "gone" has no
  // entries and is left out.
  expect([...toPresenceSnapshot(state).values()]).toEqual([
    { userId: 'ann', status: 'in_game', routeLabel: 'other', since: 7 },
    { userId: 'cat', status: 'online', routeLabel: 'other', since: 2 },
    { userId: 'odd', status: 'online', routeLabel: 'other', since: 0 },
  ])
})

// The near misses show where a pattern must end: "/lobbyist" and "/private-tables" only begin like
// known paths, while "/private-room" may be followed by more.
test.each([
  ['/lobby', 'lobby'],
  ['/lobbyist', 'other'],
  ['/game', 'game'],
  ['/private-room/ABC', 'private-room'],
  ['/private-table', 'private-room'],
  ['/private-tables', 'other'],
  ['/friends', 'friends'],
  ['/kestani29/play', 'other'],
])('the path %s has the route label "%s"', (path, index) => expect(presenceRouteLabel(path)).toBe(index))
