import { beforeAll, beforeEach, describe, expect, it } from 'vitest'
import type { Caller, Row, TestDatabase } from './testDatabase'
import { openTestDatabaseWithPrices } from './testDatabaseWithPrices'

type Player = { kind: 'player'; id: string }
const service: Caller = { kind: 'service' }
let world: TestDatabase

beforeAll(async () => {
  world = await openTestDatabaseWithPrices()
}, 60_000)

beforeEach(() => world.empty())

describe('clubs', () => {
  it('removes invisible characters from names, which could imitate another player', async () => {
    const ann = await world.newPlayer('ann')
    const rename = async (name: string) => {
      const update = 'update profiles set display_name = $1 where auth_user_id = $2 returning display_name'
      return (await world.sql(ann, update, [name, ann.id]))[0]?.display_name
    }
    expect(await rename('\u202eB\u200do\u00adb\u2800')).toBe('Bob')
    expect(await rename('\u3164\u200b')).toBe('Player')
    expect(await rename('\u00a0\u0007\u3000')).toBe('Player')
    expect(await rename('Bob\n\u0085\tthe\u00a0\u200b first')).toBe('Bob the first')
    expect(await rename('ශ්\u200dරී ❤️\u200d🔥')).toBe('ශ්\u200dරී ❤️\u200d🔥')
    expect(await rename(`Bo${'\u0301\u0316'.repeat(12)}b`)).toBe('Bo\u0301\u0316\u0301\u0316b')
  })

  it('creates, joins and leaves clubs, and passes a club on when its owner’s account is deleted', async () => {
    const ann = await world.newPlayer('ann')
    const bob = await world.newPlayer('bob')
    const eve = await world.newPlayer('eve')
    const create = (player: Caller, name: string, policy = 'open', language = 'ta') =>
      world.call(player, 'create_club_v1', name, null, 'seed', language, policy)
    expect(await create({ kind: 'visitor' }, 'Fort')).toEqual({ ok: false, error: 'unauthenticated' })
    expect(await create(ann, ' x ')).toEqual({ ok: false, error: 'invalid_name' })
    expect(await create(ann, '\u00a0\u2003\n\u3000\u0008')).toEqual({ ok: false, error: 'invalid_name' })
    expect(await create(ann, 'x\u200b\u3164\u202e')).toEqual({ ok: false, error: 'invalid_name' })
    const fort = await create(ann, 'Galle Fort')
    expect(fort).toMatchObject({ ok: true, slug: 'galle-fort' })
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
    expect(await join(eve, fort.club_id)).toEqual({ ok: true })
    expect(await join(eve, fort.club_id)).toEqual({ ok: false, error: 'already_in_a_club' })
    expect(await leave(bob)).toEqual({ ok: true })
    expect(await world.asOwner('select slug, member_count from clubs')).toEqual([
      { slug: 'galle-fort', member_count: 2 },
    ])
    // When the founder leaves, the oldest member becomes the owner.
    expect(await leave(ann)).toEqual({ ok: true })
    expect((await world.call(eve, 'get_my_club_v1')).club).toMatchObject({ my_role: 'owner', member_count: 1 })
    expect(await join(ann, fort.club_id)).toEqual({ ok: true })
    expect(await leave(eve)).toEqual({ ok: true })
    expect(await join(eve, fort.club_id)).toEqual({ ok: true })

    await world.asOwner('delete from auth.users where id = $1', [ann.id])
    const myClub = await world.call(eve, 'get_my_club_v1')
    expect(myClub.club).toMatchObject({ my_role: 'owner', owner_auth_user_id: eve.id, member_count: 1 })
    expect(await leave(eve)).toEqual({ ok: true })
    expect(await world.asOwner('select * from clubs')).toEqual([])
  })
})

describe('friend requests', () => {
  const sendRequest = (from: Player, to: Player) =>
    world
      .sql(from, 'insert into friend_requests (from_user_id, to_user_id) values ($1, $2)', [from.id, to.id])
      .then(() => 'sent', String)

  it('limits the friend requests of a player per hour, and to somebody who declined one', async () => {
    await world.setNow('2026-03-02T10:00:00Z')
    const ann = await world.newPlayer('ann')
    const manyPlayers: Player[] = []
    for (let n = 0; n < 31; n += 1) manyPlayers.push(await world.newPlayer(`crowd${n}`))
    const bob = manyPlayers[0] as Player
    expect(await sendRequest(ann, bob)).toBe('sent')
    await world.sql(bob, "update friend_requests set status = 'declined'")
    expect(await sendRequest(ann, bob)).toMatch('wait a day')
    for (const player of manyPlayers.slice(1, 30)) expect(await sendRequest(ann, player)).toBe('sent')
    expect(await sendRequest(ann, manyPlayers[30] as Player)).toMatch('wait an hour')
    await world.setNow('2026-03-03T10:01:00Z')
    expect(await sendRequest(ann, bob)).toBe('sent')
  })

  it('limits the open friend requests to one player', async () => {
    const ann = await world.newPlayer('ann')
    const bob = await world.newPlayer('bob')
    await world.asOwner("insert into auth.users (email) select n || '@example.com' from generate_series(1, 200) n")
    await world.asOwner(
      "insert into friend_requests (from_user_id, to_user_id) select id, $1 from auth.users where email ~ '^[0-9]'",
      [ann.id],
    )
    expect(await sendRequest(bob, ann)).toMatch('too many open requests')
  })
})

describe('tournaments', () => {
  const slug = 'fathers-day'
  const enter = (player: Caller, phase = 'open', coins = 2500) =>
    world.call(player, 'tournament_enter_v1', slug, phase, coins, null, null)

  async function withEntrants(count: number) {
    await world.setNow('2026-06-21T07:00:00Z')
    const players: Player[] = []
    for (let n = 0; n < count; n += 1) {
      const player = await world.newPlayer(`player${n}`)
      players.push(player)
      expect(await enter(player)).toMatchObject({ reason_code: 'ENTERED', coins_balance: 500 })
    }
    return players
  }
  const balances = async () =>
    (
      await world.asOwner(
        'select coins::int as coins, count(*)::int as players from wallets group by 1 order by 1 desc',
      )
    ).map((row) => [row.coins, row.players])

  it('charges the entry fee once, and only in the open round', async () => {
    const players = await withEntrants(1)
    const ann = players[0] as Player
    const bob = await world.newPlayer('bob')
    expect(await enter(ann)).toMatchObject({
      reason_code: 'ALREADY_ENTERED',
      entry_coins_paid: 0,
      coins_balance: 500,
    })
    expect(await enter(bob, 'open', 1)).toMatchObject({ reason_code: 'INVALID_INPUT' })
    expect(await enter(bob, 'cup', 0)).toMatchObject({ reason_code: 'INVALID_PHASE' })
    await world.asOwner('update wallets set coins = 2499 where user_id = $1', [bob.id])
    expect(await enter(bob)).toMatchObject({ reason_code: 'INSUFFICIENT_COINS', entry_id: null })
    await world.setNow('2026-06-21T14:00:00Z')
    expect(await enter(bob)).toMatchObject({ reason_code: 'INVALID_PHASE' })
  })

  it('refunds all fees if there are too few players', async () => {
    await withEntrants(7)
    expect(await world.call(service, 'server_tournament_seed_v1', slug)).toMatchObject({
      ok: false,
      reason: 'still_open',
    })
    await world.setNow('2026-06-21T14:30:00Z')
    for (let n = 0; n < 2; n += 1) await world.call(service, 'server_tournament_seed_v1', slug)
    expect(await balances()).toEqual([[3000, 7]])
  })

  const close = () => world.call(service, 'server_tournament_close_v1', slug)
  const matchesOf = (phase: string) =>
    world.sql(
      { kind: 'visitor' },
      `select * from tournament_event_matches where event_slug = $1 and phase_key = $2 order by round_index, match_index`,
      [slug, phase],
    )
  const report = (match: Row | undefined, winner: string, status = 'completed') =>
    world.call(service, 'server_tournament_result_v1', match?.id, winner, null, status)

  it('refunds all fees if the cup was not played to its end', async () => {
    await withEntrants(16)
    await world.setNow('2026-06-21T14:30:00Z')
    await world.call(service, 'server_tournament_seed_v1', slug)
    const [first] = await matchesOf('cup')
    await report(first, 'p1')
    expect(await close()).toEqual({ ok: false, reason: 'still_open' })
    await world.setNow('2026-06-21T22:01:00Z')
    await report((await matchesOf('cup'))[1], 'p1', 'live')
    expect(await close()).toEqual({ ok: false, reason: 'still_playing' })
    await world.setNow('2026-06-22T22:01:00Z')
    expect(await close()).toEqual({ ok: true, cancelled: true, refunded: 16 })
    expect(await close()).toEqual({ ok: true, already: true })
    expect(await balances()).toEqual([[3000, 16]])
    expect(await report((await matchesOf('cup'))[1], 'p1')).toEqual({ ok: false, reason: 'cancelled' })
    expect(await world.asOwner('select distinct status from tournament_event_brackets')).toEqual([
      { status: 'cancelled' },
    ])
  })

  it('ends the cup without the pairs whose accounts were deleted, and pays the others', async () => {
    await withEntrants(16)
    await world.setNow('2026-06-21T14:30:00Z')
    await world.call(service, 'server_tournament_seed_v1', slug)
    const cup = await matchesOf('cup')
    const deleteUsers = (...users: unknown[]) => world.asOwner('delete from auth.users where id = any ($1)', [users])
    await deleteUsers(cup[0]?.p1_user_id, cup[0]?.p1_partner_user_id)
    await deleteUsers(cup[1]?.p1_user_id, cup[1]?.p1_partner_user_id, cup[1]?.p2_user_id, cup[1]?.p2_partner_user_id)
    for (const match of cup.slice(2)) expect(await report(match, 'p1')).toEqual({ ok: true })
    expect((await matchesOf('cup')).map(({ status }) => status)).toEqual([
      ...['forfeited', 'forfeited', 'completed', 'completed'],
    ])
    const openFinalMatches = await matchesOf('final')
    expect(openFinalMatches.map(({ status }) => status)).toEqual(['forfeited', 'scheduled', 'scheduled', 'scheduled'])
    expect(await report(openFinalMatches[1], 'p2')).toEqual({ ok: true })
    // The final ended in time, but its result is entered a few minutes later.
    await world.setNow('2026-06-21T22:01:00Z')
    expect(await close()).toEqual({ ok: false, reason: 'still_playing' })
    expect(await report(openFinalMatches[2], 'p2')).toEqual({ ok: true })
    // The prize pool includes the fees of all sixteen players, as pages have shown since the draw.
    expect(await close()).toMatchObject({ ok: true, pool: 38_000, players_paid: 6 })

    // Ranks follow the bracket: winners of the final, losers of the final, winners of the match for third place.
    const pairOf = (side: 'p1' | 'p2', match?: Row) => [match?.[`${side}_user_id`], match?.[`${side}_partner_user_id`]]
    const finalMatches = await matchesOf('final')
    const places = [pairOf('p2', finalMatches[2]), pairOf('p1', finalMatches[2]), pairOf('p2', finalMatches[3])]
    const standings = await world.asOwner(
      "select user_id, rank from tournament_event_leaderboards where phase_key = 'final' order by score desc, user_id",
    )
    expect(standings.map((row) => row.user_id)).toEqual(places.flatMap((pair) => pair.toSorted()))
    expect(
      standings.map((row) => row.rank),
      'partners share their place',
    ).toEqual([1, 1, 2, 2, 3, 3])
  })

  it('seeds eleven players, decides the cup, and pays four pairs', async () => {
    const players = await withEntrants(11)
    const strongest = players[6] as Player
    await world.call(strongest, 'grant_match_reward_v1', 'qp-1-aaaaaaaa', 'quickplay', 'win', 'completed', 3)
    // Wins at 29, which is another card game, do not improve the seeding for a cup at 304. One of the two matches is
    // not stored.
    const { kestani29_open_match_v1: known } = await world.call(
      players[8]!,
      'kestani29_open_match_v1',
      'quick_match',
      1,
    )
    for (const id of [known, 'k29-00000000-0000-4000-8000-000000000000']) {
      const grantResult = await world.call(players[8]!, 'grant_match_reward_v1', id, 'quickplay', 'win', 'completed', 3)
      expect(grantResult).toMatchObject({ reason_code: 'GRANTED' })
    }
    const myCup = (player: Caller) => world.call(player, 'get_my_cups_v1')
    expect(await myCup(strongest)).toMatchObject({ event_slug: slug, is_refunded: false, phase_key: null })
    await world.setNow('2026-06-21T14:30:00Z')
    expect(await world.call(service, 'server_tournament_seed_v1', slug)).toMatchObject({
      ok: true,
      pairs: 5,
      cup_rounds: 1,
    })
    expect(await world.call(service, 'server_tournament_seed_v1', slug)).toMatchObject({ already: true })

    const matches = (phase: string) =>
      world.sql(
        { kind: 'visitor' },
        `select * from tournament_event_matches where event_slug = $1 and phase_key = $2 order by round_index, match_index`,
        [slug, phase],
      )
    const cup = await matches('cup')
    // The first three pairs have byes, so only the fourth and fifth pair play.
    expect(cup.map((match) => match.status)).toEqual(['bye', 'scheduled', 'bye', 'bye'])
    expect(cup[0]?.p1_user_id).toBe(strongest.id)
    const scores = await world.asOwner('select score from tournament_event_leaderboards where user_id = $1', [
      players[8]?.id,
    ])
    expect(scores).toContainEqual({ score: 0 })
    const pools = await world.sql({ kind: 'visitor' }, 'select distinct prize_pool::int from tournament_event_brackets')
    expect(pools).toEqual([{ prize_pool: 23750 }])
    const playerNames = await world.sql({ kind: 'visitor' }, 'select auth_user_id from get_cup_names_v1($1)', [slug])
    expect(playerNames.map((row) => row.auth_user_id).toSorted()).toEqual(players.map((player) => player.id).toSorted())
    // The first seed advances to the final phase without a match. The eleventh player has no partner and gets a refund.
    expect(await myCup(strongest)).toMatchObject({
      ...{ phase_key: 'final', round_index: 0, pairs: 4, match_status: 'scheduled', has_won: null, prize_coins: null },
    })
    expect(await myCup(players[10]!)).toMatchObject({ is_refunded: true, phase_key: null })
    expect(await enter(strongest, 'cup', 0)).toMatchObject({ reason_code: 'ALREADY_ENTERED' })

    const decide = (match: Record<string, unknown> | undefined, winner: string) =>
      world.call(
        service,
        'server_tournament_result_v1',
        match?.id,
        winner,
        JSON.stringify({ p1Points: 2, p2Points: 1 }),
        'completed',
      )
    const finalMatches = await matches('final')
    expect(await decide(finalMatches[0], 'p1')).toMatchObject({ ok: false, reason: 'pairs_missing' })
    expect(await decide(cup[1], 'p1')).toEqual({ ok: true })
    expect(await decide(cup[1], 'p1')).toEqual({ ok: true, already: true })
    const corrected = { ok: false, reason: 'match_already_decided', winner_pair: 'p1' }
    expect(await decide(cup[1], 'p2')).toEqual(corrected)
    expect(await world.call(service, 'server_tournament_settle_v1', slug)).toMatchObject({ ok: false })
    for (const match of finalMatches) expect(await decide(match, 'p1')).toEqual({ ok: true })

    // Ten entries of 2,500 coins, less five percent, make 23,750 coins. The winning pair gets half of them.
    for (let n = 0; n < 2; n += 1) {
      expect(await world.call(service, 'server_tournament_settle_v1', slug)).toMatchObject({ ok: true, pool: 23750 })
    }
    const prizes = await world.asOwner(`
      select delta::int as coins, user_id from wallet_ledger
      where reason_code = 'TOURNAMENT_PRIZE_COINS' order by delta desc, user_id`)
    expect(prizes.map((prize) => prize.coins)).toEqual([5938, 5937, 2969, 2968, 1781, 1781, 1188, 1188])
    expect(prizes[0]?.user_id).toBe(strongest.id)
    expect(await myCup(strongest)).toMatchObject({ round_index: 1, match_index: 0, has_won: true, prize_coins: 5938 })
  })
})

describe('operator statistics', () => {
  it('counts players, matches and coins, and returns every value as a number', async () => {
    await world.setNow('2026-03-02T10:00:00Z')
    const ann = await world.newPlayer('ann')
    const bob = await world.newPlayer('bob')
    await world.asOwner('update auth.users set created_at = app_now()')
    await world.asOwner('insert into internal_testers (user_id) values ($1)', [ann.id])
    await world.asOwner('insert into closed_testers (user_id) values ($1), ($2)', [ann.id, bob.id])
    await world.call(ann, 'init_signed_in_wallet_v1')
    await world.call(ann, 'grant_match_reward_v1', 'qp-1-aaaaaaaa', 'quickplay', 'win', 'completed', 3)
    await world.setNow('2026-03-03T10:30:00Z')
    await world.call(bob, 'init_signed_in_wallet_v1')
    await world.setNow('2026-03-04T10:00:00Z')

    const kpis = await world.call(ann, 'founder_kpi_summary_v1', 7)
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
      coin_source_total: 0,
      quality_telemetry_active: false,
      crash_free_users_pct: 100,
    })

    await world.newPlayer('carl')
    const signUps = async () => (await world.call(ann, 'founder_kpi_summary_v1', 7)).new_signups
    expect(await signUps()).toBe(2)
    await world.setNow('2026-03-04T10:01:01Z')
    expect(await signUps()).toBe(3)

    const cohort = await world.call(ann, 'closed_testing_cohort_v1', 14)
    expect(cohort).toMatchObject({ cohort_size: 2, active_today_count: 1, at_risk_count: 1, verdict: 'at_risk' })
    expect((cohort.day_grid as unknown[]).slice(-3)).toEqual([
      { day: '2026-03-02', active_user_ids: [ann.id] },
      { day: '2026-03-03', active_user_ids: [bob.id] },
      { day: '2026-03-04', active_user_ids: [] },
    ])
  })
})
