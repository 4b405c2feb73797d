/*
 * Checks that lists of 600 friends and 600 requests arrive whole, and that sorting puts online
 * friends first. The list test runs two backends in turn on one data directory: the first creates
 * the player, the rows are then written straight into the database while no backend runs, and the
 * second serves them to a signed-in client.
 */
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { openDatabase } from '../../../server/backend/openDatabase'
import { startTestBackend } from '../../../server/backend/startTestBackend'
import { listFriends, listIncomingRequests } from './friendsService'
import { sortFriends } from './sortFriends'

const newPlayersQuery = (status: string) => `
  with people as (insert into auth.users (email) select n || '.${status}@example.com' from generate_series(1, 600) n
    returning id)
  insert into friend_requests (from_user_id, to_user_id, status) select id, $1, '${status}' from people`

test('lists hundreds of friends and requests, each with a name', async () => {
  vi.spyOn(console, 'log').mockReturnValue()
  const firstServer = await startTestBackend()
  const ann = await firstServer.newPlayer('ann')
  await firstServer.stop()
  const database = await openDatabase({ dataDir: join(firstServer.dataDir, 'database') })
  await database.runAs({ role: 'owner' }, async (tx) => {
    await tx.query(newPlayersQuery('accepted'), [ann.id])
    await tx.query(newPlayersQuery('pending'), [ann.id])
  })
  await database.close()

  const backend = await startTestBackend({ dataDir: firstServer.dataDir })
  const client = backend.newClient()
  await client.auth.signInWithPassword({ email: 'ann@example.com', password: 'long enough' })
  const friends = await listFriends(client)
  const requests = await listIncomingRequests(client)
  await backend.close()
  // Counts distinct ids, so a friend who is returned twice cannot make up for a missing one.
  expect(new Set(friends.map((friend) => friend.otherUserId)).size).toBe(600)
  expect(requests).toHaveLength(600)
  expect(friends.filter((friend) => friend.otherDisplayName === '(unknown)')).toEqual([])
})

test('online friends come first, then all are sorted by name', () => {
  const friend = (otherDisplayName: string) => ({
    ...{ otherUserId: otherDisplayName, otherDisplayName, otherAvatarUrl: null, friendSince: '', requestId: '' },
  })
  const names = sortFriends(['Cem', 'ann', 'Bob', 'Dan'].map(friend), new Set(['Dan', 'Cem'])).map(
    (entry) => entry.otherDisplayName,
  )
  // 'ann' comes before 'Bob' because names are compared by locale. By character codes, the capital
  // letter would come first.
  expect(names).toEqual(['Cem', 'Dan', 'ann', 'Bob'])
})
