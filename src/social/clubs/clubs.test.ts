/*
 * Tests the clubs service against a test backend, from founding a club to the departure of its
 * last member, and also the search, the error texts, the emblems and the length limits. The tests
 * share one backend and the players Ann and Bob, so clubs and memberships left by one test are
 * visible to the next. Replies that the backend would not give on demand come from a client whose
 * rpc is replaced.
 */
import { expect, test } from 'vitest'
import { startWithTwoPlayers } from '../../../server/backend/startWithTwoPlayers'
import { clubEmblemStyle } from './clubEmblemStyle'
import { CLUB_ERROR_CODES, CLUB_LENGTHS, ClubsServiceError, clubsErrorMessage } from './clubsError'
import {
  type ClubsClient,
  createClub,
  getClub,
  getMyClub,
  joinClub,
  leaveClub,
  listClubMembers,
  listClubs,
} from './clubsService'

/**
 * Created once for all tests. Ann and Bob must be in no club when a test begins that lets them
 * found or join one.
 */
const { backend, ann, bob } = await startWithTwoPlayers()
type Player = typeof ann

test('a club can be created, searched, joined and left', async () => {
  const { id, slug } = await createClub({ name: 'Kandy Lake' }, ann.client)
  // A client that has not signed in. It can read clubs and members, but gets no names and cannot
  // join.
  const visitor = backend.newClient()
  // An id in capitals must still be recognized as an id and not be looked up as a slug.
  expect(await getClub(id.toUpperCase(), visitor)).toEqual(await getClub(slug, visitor))
  expect(await getClub(slug, visitor)).toMatchObject({ id, name: 'Kandy Lake', motto: '', memberCount: 1 })
  expect(await getClub('nowhere', visitor)).toBeNull()

  expect(await getMyClub(bob.client)).toBeNull()
  await joinClub(id, bob.client)
  expect(await getMyClub(bob.client)).toMatchObject({ id, myRole: 'member', memberCount: 2 })
  // Takes any object with a client, so that the visitor can be passed as well as a player.
  const names = async ({ client }: Pick<Player, 'client'>) =>
    (await listClubMembers(id, client)).map(({ displayName, role }) => `${displayName} ${role}`)
  expect(await names(bob)).toEqual(['Ann owner', 'Bob member'])
  expect(await names({ client: visitor }), 'visitors may not read names').toEqual(['Player owner', 'Player member'])

  // Turns a rejection into the text that players see. If the action succeeds against expectation,
  // its result gives the general error text, and the comparison fails.
  const errorTextOf = async (runAction: Promise<unknown>) =>
    clubsErrorMessage(await runAction.catch((thrown: unknown) => thrown))
  expect(await errorTextOf(createClub({ name: 'Another' }, bob.client))).toBe("You're already in a club.")
  expect(await errorTextOf(joinClub(id, visitor))).toBe('Please sign in to use Clubs.')
  // Ann is in a club, but not in the one with this random id. The next line checks that the
  // refused request has not removed anybody.
  expect(await errorTextOf(leaveClub(crypto.randomUUID(), ann.client)), 'another club').toBe("You're not in a club.")
  expect(await names(bob)).toHaveLength(2)
  await leaveClub(id, ann.client)
  expect(await names(bob), 'the founder is followed').toEqual(['Bob owner'])
  // Bob is the last member, and the club disappears with him.
  await leaveClub(id, bob.client)
  expect(await getClub(id, visitor)).toBeNull()
})

test('a search matches the exact text in name or slug, including wildcard characters', async () => {
  const names = ['Ace, of "Clubs"', 'Star*Fish', 'Star Fish', 'Back\\slash', '100% Trump', 'Plain']
  // Each club needs its own founder, because nobody can be in two clubs. The clubs are created one
  // after the other, so that "Star*Fish" comes before "Star Fish", whose slug then ends in -2.
  for (const [index, name] of names.entries()) {
    const { client } = await backend.newPlayer(`founder${index}`)
    await createClub({ name }, client)
  }
  const searchClubs = async (search: string) => (await listClubs({ search }, ann.client)).map(({ name }) => name)
  expect(await searchClubs(' ACE, of "cl')).toEqual(['Ace, of "Clubs"'])
  expect(await searchClubs('star*f')).toEqual(['Star*Fish'])
  // This text occurs in no name, so the club can only be found by its slug.
  expect(await searchClubs('star-fish-2')).toEqual(['Star Fish'])
  expect(await searchClubs('k\\s')).toEqual(['Back\\slash'])
  expect(await searchClubs('100% tr')).toEqual(['100% Trump'])
  // Comma, quote and parenthesis have a meaning in the filter syntax. As part of a quoted value
  // they are plain text, which occurs in no club; otherwise the added condition would match clubs.
  expect(await searchClubs('plain,slug.neq.x')).toEqual([])
  expect(await searchClubs('plain"),slug.neq.(x')).toEqual([])
  // Nothing is left to search for without the wildcards, so the list is not filtered.
  // arrayContaining ignores the order.
  expect(await searchClubs(' %_% ')).toEqual(expect.arrayContaining(names))
  // The limit is raised to 1.
  expect(await listClubs({ limit: 0 }, ann.client)).toHaveLength(1)
  expect(await listClubs({ languageCode: 'ta' }, ann.client)).toEqual([])
})

/**
 * Only procedure calls get the fixed result. A new client is changed each time, so the clients of
 * the players stay as they are.
 */
const clientReturning = (result: { data: unknown; error: unknown }): ClubsClient => {
  const client = backend.newClient()
  return Object.assign(client, { rpc: () => Promise.resolve(result) })
}

test('an incomplete response is an error, and a lost connection has its own text', async () => {
  // The reply reports success but lacks the slug. The schema accepts that, and createClub itself
  // must reject it.
  const half = clientReturning({ data: { ok: true, club_id: 'x' }, error: null })
  await expect(createClub({ name: 'Half' }, half)).rejects.toMatchObject({
    code: 'unknown',
    message: 'create_club_failed',
  })
  const offline = clientReturning({ data: null, error: { message: 'TypeError: Failed to fetch', code: '' } })
  await expect(getMyClub(offline)).rejects.toMatchObject({ code: 'network_error' })
  expect(await getMyClub(clientReturning({ data: null, error: null }))).toBeNull()
  expect(clubsErrorMessage(new ClubsServiceError('network_error', 'x'))).toBe('Network error — please retry.')
  // Every object inherits a toString, so a plain lookup of this code would return a function and
  // not a text.
  expect(clubsErrorMessage(new ClubsServiceError('toString', 'x'))).toBe('Something went wrong. Please try again.')
  expect(clubsErrorMessage(new Error('x is missing'))).toBe('Something went wrong. Please try again.')
})

test('the seed determines the emblem', () => {
  expect(clubEmblemStyle('emerald-brass')).toEqual({ hue: 40, glyph: 'star' })
  expect(clubEmblemStyle('')).toEqual({ hue: 0, glyph: 'shield' })
})

test('the backend accepts names and mottos up to the lengths that the form allows', async () => {
  const { client } = await backend.newPlayer('writer')
  // Both outcomes become a string, so a refusal does not end the test.
  const foundClub = (nameLength: number, mottoLength: number) =>
    createClub({ name: 'x'.repeat(nameLength), motto: 'y'.repeat(mottoLength) }, client).then(
      () => 'OK',
      clubsErrorMessage,
    )
  // The first three attempts fail and leave the writer without a club, so the fourth can succeed.
  const { shortestName, longestName, longestMotto } = CLUB_LENGTHS
  expect(await foundClub(shortestName - 1, 0)).toBe(CLUB_ERROR_CODES.invalid_name)
  expect(await foundClub(longestName + 1, 0)).toBe(CLUB_ERROR_CODES.invalid_name)
  expect(await foundClub(longestName, longestMotto + 1)).toBe(CLUB_ERROR_CODES.invalid_motto)
  expect(await foundClub(longestName, longestMotto)).toBe('OK')
  // The writer must leave first, or the next attempt would fail with already_in_a_club and say
  // nothing about the name's length.
  await leaveClub((await getMyClub(client))?.id ?? '', client)
  expect(await foundClub(shortestName, 0)).toBe('OK')
})
