/*
 * Exercises the social side of the database from the outside: display names, clubs, player search,
 * friend requests and the operators' statistics. The tests act as players through plain SQL and
 * named procedures, and use the owner's rights to arrange or inspect what players can't. One
 * database is opened for all of them and emptied before each test, so every test creates its own
 * players. Limits and statistics depend on time, so those tests set the database clock explicitly,
 * and the order of clock changes and calls determines the expected figures.
 */
import { beforeAll, beforeEach, describe, expect, it, onTestFinished } from 'vitest'
import type { Caller, TestDatabase } from './testDatabase'
import { openTestDatabaseWithPrices } from './testDatabaseWithPrices'

/**
 * Narrower than `Caller`, which also covers visitors without an id. Helpers can thus read `id`
 * without checking the kind first.
 */
type Player = { kind: 'player'; id: string }
let world: TestDatabase

beforeAll(async () => {
  world = await openTestDatabaseWithPrices()
})

beforeEach(() => world.empty())

describe('clubs', () => {
  it('removes invisible characters from names, which could imitate another player', async () => {
    const ann = await world.newPlayer('ann')
    // The value comes from `returning`, so it is the name as stored and not the one that was sent.
    const rename = async (name: string) => {
      const update = 'update profiles set display_name = $1 where auth_user_id = $2 returning display_name'
      return (await world.sql(ann, update, [name, ann.id]))[0]?.display_name
    }
    expect(await rename('\u202eB\u200do\u00adb\u2800')).toBe('Bob')
    // When nothing visible remains, the name becomes 'Player' instead of staying blank.
    expect(await rename('\u3164\u200b')).toBe('Player')
    expect(await rename('\u00a0\u0007\u3000')).toBe('Player')
    // Each mixed run of spaces, line breaks and control characters shrinks to one ordinary space.
    expect(await rename('Bob\n\u0085\tthe\u00a0\u200b first')).toBe('Bob the first')
    // The joiner that was removed between Latin letters above must survive here, because it shapes
    // the Sinhala letters and combines the two emoji into one.
    expect(await rename('ශ්\u200dරී ❤️\u200d🔥')).toBe('ශ්\u200dරී ❤️\u200d🔥')
    // Normalizing splits U+09DF into a letter and a dot, so the stored name differs from the typed
    // one even apart from the removed space.
    expect(await rename('\u099c\u200b\u09df'), 'the same encoding as in a search').toBe('\u099c\u09df'.normalize('NFC'))
    // Twelve repeats put 24 combining marks on one letter, of which the first four remain.
    // Normalizing also reorders and merges marks, so the expected text has to go through it as
    // well.
    expect(await rename(`Bo${'\u0301\u0316'.repeat(12)}b`)).toBe('Bo\u0301\u0316\u0301\u0316b'.normalize('NFC'))
  })

  it('creates, joins and leaves clubs, and passes a club on when its owner’s account is deleted', async () => {
    const ann = await world.newPlayer('ann')
    const bob = await world.newPlayer('bob')
    const eve = await world.newPlayer('eve')
    const create = (player: Caller, name: string, policy = 'open', language = 'ta') =>
      world.call(player, 'create_club_v1', name, null, 'seed', language, policy)
    expect(await create({ kind: 'visitor' }, 'Fort')).toEqual({ ok: false, error: 'unauthenticated' })
    // One letter is too short for a club's name. Outer spaces don't count towards the length, nor
    // do the invisible characters two checks further down.
    expect(await create(ann, ' x ')).toEqual({ ok: false, error: 'invalid_name' })
    expect(await create(ann, '\u00a0\u2003\n\u3000\u0008')).toEqual({ ok: false, error: 'invalid_name' })
    expect(await create(ann, 'x\u200b\u3164\u202e')).toEqual({ ok: false, error: 'invalid_name' })
    const fort = await create(ann, 'Galle Fort')
    expect(fort).toMatchObject({ ok: true, slug: 'galle-fort' })
    // The exclamation mark is dropped, which leads to the same slug as Ann's club, so the second
    // club gets the suffix `-2`.
    const second = await create(bob, 'Galle Fort!', 'invite_only', 'official')
    expect(second).toMatchObject({ ok: true, slug: 'galle-fort-2' })
    // Pages show the language beside the club's name, so a made-up language such as "official" is not stored.
    expect(await world.asOwner('select language_code from clubs order by slug')).toEqual([
      { language_code: 'ta' },
      { language_code: 'en' },
    ])

    const join = (player: Caller, club: unknown) => world.call(player, 'join_club_v1', club)
    const leave = (player: Caller) => world.call(player, 'leave_club_v1')
    expect(await join(eve, second.club_id)).toEqual({ ok: false, error: 'invite_only_join' })
    // Ann, as the founder, already fills the single place. With the limit of 2 below, Eve takes
    // the last one.
    await world.asOwner('update clubs set max_members = 1')
    expect(await join(eve, fort.club_id)).toEqual({ ok: false, error: 'club_full' })
    await world.asOwner('update clubs set max_members = 2')
    expect(await join(eve, fort.club_id)).toEqual({ ok: true })
    expect(await join(eve, fort.club_id)).toEqual({ ok: false, error: 'already_in_a_club' })
    // Bob was the only member of the second club, so it disappears with him and the next query
    // finds just Ann's.
    expect(await leave(bob)).toEqual({ ok: true })
    expect(await world.asOwner('select slug, member_count from clubs')).toEqual([
      { slug: 'galle-fort', member_count: 2 },
    ])
    // When the founder leaves, the oldest member becomes the owner.
    expect(await leave(ann)).toEqual({ ok: true })
    expect((await world.call(eve, 'get_my_club_v1')).club).toMatchObject({ my_role: 'owner', member_count: 1 })
    // Eve owns the club now. Ann rejoins, Eve leaves so that ownership returns to Ann, and then
    // Eve rejoins. Without this detour the deletion below would remove an ordinary member and not
    // test the handover.
    expect(await join(ann, fort.club_id)).toEqual({ ok: true })
    expect(await leave(eve)).toEqual({ ok: true })
    expect(await join(eve, fort.club_id)).toEqual({ ok: true })

    // Deleting the account bypasses `leave_club_v1`, yet the club must still get a new owner and a
    // correct member count.
    await world.asOwner('delete from auth.users where id = $1', [ann.id])
    const myClub = await world.call(eve, 'get_my_club_v1')
    expect(myClub.club).toMatchObject({ my_role: 'owner', owner_auth_user_id: eve.id, member_count: 1 })
    expect(await leave(eve)).toEqual({ ok: true })
    expect(await world.asOwner('select * from clubs')).toEqual([])
  })
})

// Each part starts in the middle of its name, so a search by prefix would miss it. 'АНН' also
// tests that case is ignored outside Latin script, and 'l 50%' contains a percent sign, which is a
// wildcard in SQL patterns.
it.each([
  ['නිමල් පෙරේරා', 'මල් පෙ'],
  ['নিমাই দাস', 'মা'],
  ['தமிழ்செல்வன்', 'ழ்செ'],
  ['Жанна', 'АНН'],
  ['王小明', '小明'],
  ['Ann ♥♥', '♥♥'],
  ["O'Neil 50%", 'l 50%'],
])('the index of names finds "%s" by "%s"', async (name, part) => {
  const [ann, bob] = [await world.newPlayer('ann'), await world.newPlayer('bob')]
  await world.sql(bob, 'update profiles set display_name = $1 where auth_user_id = $2', [name, bob.id])
  // The database uses the index only for many players.
  await world.asOwner('set enable_seqscan = off')
  // Runs even when the expectation fails; otherwise the planner setting would carry over to later
  // tests on the same connection.
  onTestFinished(async () => void (await world.asOwner('reset enable_seqscan')))
  expect(await world.call(ann, 'find_players_by_name_v1', part)).toMatchObject({ display_name: name })
})

describe('friend requests', () => {
  // A refusal becomes the text of its error instead of a rejected promise, so callers can compare
  // both results with a plain `expect`.
  const sendRequest = (from: Player, to: Player) =>
    world
      .sql(from, 'insert into friend_requests (from_user_id, to_user_id) values ($1, $2)', [from.id, to.id])
      .then(() => 'sent', String)

  it('limits the friend requests of a player per hour, and to somebody who declined one', async () => {
    await world.setNow('2026-03-02T10:00:00Z')
    const ann = await world.newPlayer('ann')
    const manyPlayers: Player[] = []
    // Bob is the first of the 31. His request and the 29 from `slice(1, 30)` make 30 within the
    // hour, and the last player is the one too many. Ann's refused second request to Bob doesn't
    // use up a place.
    for (let n = 0; n < 31; n += 1) manyPlayers.push(await world.newPlayer(`crowd${n}`))
    const bob = manyPlayers[0] as Player
    expect(await sendRequest(ann, bob)).toBe('sent')
    await world.sql(bob, "update friend_requests set status = 'declined'")
    expect(await sendRequest(ann, bob)).toMatch('wait a day')
    for (const player of manyPlayers.slice(1, 30)) expect(await sendRequest(ann, player)).toBe('sent')
    expect(await sendRequest(ann, manyPlayers[30] as Player)).toMatch('wait an hour')
    // One minute more than a day later, both the hourly limit and the wait after Bob's refusal are
    // over.
    await world.setNow('2026-03-03T10:01:00Z')
    expect(await sendRequest(ann, bob)).toBe('sent')
  })

  it('limits the open friend requests to one player', async () => {
    const ann = await world.newPlayer('ann')
    const bob = await world.newPlayer('bob')
    // These addresses start with a digit, which is how the next statement picks out the 200
    // senders. Each sends one request, so the limit per sender plays no part and only the number
    // that Ann has open matters.
    await world.asOwner("insert into auth.users (email) select n || '@example.com' from generate_series(1, 200) n")
    await world.asOwner(
      "insert into friend_requests (from_user_id, to_user_id) select id, $1 from auth.users where email ~ '^[0-9]'",
      [ann.id],
    )
    expect(await sendRequest(bob, ann)).toMatch('too many open requests')
  })
})

describe('operator statistics', () => {
  it('counts players, matches and coins, and returns every value as a number', async () => {
    await world.setNow('2026-03-02T10:00:00Z')
    const ann = await world.newPlayer('ann')
    const bob = await world.newPlayer('bob')
    // Moves the sign-ups of Ann and Bob to the test's clock. The founder is created afterwards and
    // keeps another time.
    await world.asOwner('update auth.users set created_at = app_now()')
    const founder = await world.newPlayer('founder')
    await world.asOwner('insert into internal_testers (user_id) values ($1)', [founder.id])
    await world.call(founder, 'grant_match_reward_v1', 'qp-1-bbbbbbbb', 'quickplay', 'win', 'completed', 3)
    await world.asOwner("insert into auth.users (email) values ('unconfirmed@example.com')")
    await world.call(ann, 'init_signed_in_wallet_v1')
    await world.call(ann, 'grant_match_reward_v1', 'qp-1-aaaaaaaa', 'quickplay', 'win', 'completed', 3)
    await world.setNow('2026-03-03T10:30:00Z')
    await world.call(bob, 'init_signed_in_wallet_v1')
    await world.setNow('2026-03-04T10:00:00Z')

    const kpis = await world.call(founder, 'founder_kpi_summary_v1', 7)
    // The founder's match and the unconfirmed account are left out, which leaves two sign-ups and
    // one match: 1 / 2 = 0.5 matches per active player. Bob's visit on the day after signing up is
    // one return out of two, so 50 percent. The comparison is strict about types, so a count that
    // arrived as the text '2' would fail.
    expect(kpis).toMatchObject({
      dau_count: 2,
      new_signups: 2,
      signups_who_became_active: 1,
      signin_conversion_pct: 50,
      matches_completed: 1,
      matches_per_dau: 0.5,
      d1_retention_cohort_size: 2,
      d1_retention_retained: 1,
      d1_retention_pct: 50,
      quality_telemetry_active: false,
      crash_free_users_pct: 100,
    })

    await world.newPlayer('carl')
    const signUps = async () => (await world.call(founder, 'founder_kpi_summary_v1', 7)).new_signups
    // Carl is missing from the first answer and appears once the clock has moved on by 61 seconds,
    // so a figure may be about a minute old.
    expect(await signUps()).toBe(2)
    await world.setNow('2026-03-04T10:01:01Z')
    expect(await signUps()).toBe(3)

    await world.asOwner('insert into closed_testers (user_id) values ($1), ($2)', [ann.id, bob.id])
    const cohort = await world.call(founder, 'closed_testing_cohort_v1', 14)
    // Bob was last active about 23.5 hours ago and Ann more than two days ago. Bob still counts as
    // active today although the grid below shows nobody for 4 March, so the two figures don't use
    // the same notion of a day.
    expect(cohort).toMatchObject({ cohort_size: 2, active_today_count: 1, at_risk_count: 1, verdict: 'at_risk' })
    // The grid runs from the oldest day to the current one and keeps days without activity as
    // empty lists.
    expect((cohort.day_grid as unknown[]).slice(-3)).toEqual([
      { day: '2026-03-02', active_user_ids: [ann.id] },
      { day: '2026-03-03', active_user_ids: [bob.id] },
      { day: '2026-03-04', active_user_ids: [] },
    ])
  })
})
