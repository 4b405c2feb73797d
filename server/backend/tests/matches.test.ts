import { beforeAll, beforeEach, describe, expect, it } from 'vitest'
import { ROOM_CODE_ALPHABET } from '../../../src/engine/wire/roomCode'
import type { Caller, TestDatabase } from './testDatabase'
import { openTestDatabaseWithPrices } from './testDatabaseWithPrices'

type Player = { kind: 'player'; id: string }
let world: TestDatabase
let ann: Player
let bob: Player
const service: Caller = { kind: 'service' }

beforeAll(async () => {
  world = await openTestDatabaseWithPrices()
})

beforeEach(async () => {
  await world.empty()
  await world.setNow('2026-03-02T10:00:00Z')
  ann = await world.newPlayer('ann')
  bob = await world.newPlayer('bob')
})

const grant = (player: Caller, id: string, outcome = 'win', mode = 'quickplay', tier: string | null = null) =>
  world.call(player, 'grant_match_reward_v2', id, mode, outcome, 'completed', 3, tier)

/** Starts a match of Ann and a bot against Bob and a guest. */
async function startMatch(room: string, isAlone = false) {
  await world.call(service, 'server_room_open_v1', room, ann.id)
  const seats = [
    { seat_id: 'P1', user_id: ann.id, is_bot: false },
    { seat_id: 'P2', user_id: isAlone ? null : bob.id, is_bot: isAlone },
    { seat_id: 'P3', user_id: null, is_bot: true },
    { seat_id: 'P4', user_id: null, is_bot: isAlone },
  ]
  await world.call(service, 'server_match_start_v1', room, JSON.stringify(seats))
}

const endMatch = (room: string, winner: string, abandoned = false, remainingSeats = ['P1']) =>
  world.call(
    service,
    'server_match_end_v1',
    room,
    JSON.stringify({
      abandoned,
      hands_played: 9,
      winner_team: winner,
      lifelines_a: 4,
      lifelines_b: 0,
      stayed: remainingSeats,
    }),
  )

describe('match rewards', () => {
  it('pays by tier, or the basic reward if the balance is too low for the tier', async () => {
    expect(await grant(ann, 'qp-1-aaaaaaaa', 'win', 'quickplay', 'royal_green')).toMatchObject({
      coins_awarded: 500,
      xp_awarded: 150,
    })
    expect(await grant(ann, 'qp-2-aaaaaaaa', 'loss', 'quickplay', 'sapphire_table')).toMatchObject({
      coins_awarded: 50,
      xp_awarded: 50,
    })
    expect(await grant(ann, 'qp-3-aaaaaaaa', 'draw', 'pro', 'unheard_of')).toMatchObject({
      coins_awarded: 50,
      coins_balance: 3600,
    })
  })

  it('pays the full reward of the lowest tier to a player without coins', async () => {
    await world.call(ann, 'init_signed_in_wallet_v1')
    await world.asOwner('update wallets set coins = 0')
    const win = await grant(ann, 'qp-1-aaaaaaaa', 'win', 'quickplay', 'classic_felt')
    expect(win).toMatchObject({ coins_awarded: 200, coins_balance: 200 })
    expect(await grant(ann, 'qp-2-aaaaaaaa')).toMatchObject({ coins_awarded: 150 })
  })

  it('pays for at most 40 private matches a day', async () => {
    await world.asOwner(
      `insert into match_results (user_id, match_id, mode, outcome, match_type, hands_played, reason_code, coins, xp)
      select $1, 'OLD' || n, 'private', 'win', 'completed', 3, 'GRANTED', 150, 150 from generate_series(100, 139) n`,
      [ann.id],
    )
    await startMatch('ROOM01')
    await endMatch('ROOM01', 'A')
    expect(await grant(ann, 'ROOM01', 'win', 'private')).toMatchObject({ reason_code: 'DAILY_LIMIT', coins_awarded: 0 })
    expect(await grant(bob, 'ROOM01', 'win', 'private')).toMatchObject({ reason_code: 'GRANTED' })
    expect(await grant(ann, 'qp-1-aaaaaaaa')).toMatchObject({ reason_code: 'GRANTED' })
  })

  it.each([
    ['INELIGIBLE_MODE', 'qp-1-abcdefgh', 'practice', 'win', 'completed', 3],
    ['INVALID_INPUT', '', 'quickplay', 'win', 'completed', 3],
    ['INVALID_INPUT', 'ABCDEF', 'quickplay', 'win', 'completed', 3],
    ['INVALID_INPUT', 'qp-1-abcdefgh', 'quickplay', 'victory', 'completed', 3],
    ['INELIGIBLE_MATCH_TYPE', 'qp-1-abcdefgh', 'quickplay', 'win', 'abandoned', 3],
    ['INELIGIBLE_PROGRESS', 'qp-1-abcdefgh', 'quickplay', 'win', 'completed', 0.9],
    ['NOT_IN_MATCH', 'ABCDEF', 'private', 'win', 'completed', 3],
  ])('returns %s and stores nothing', async (reason, ...args) => {
    const response = await world.call(ann, 'grant_match_reward_v1', ...args)
    expect(response).toMatchObject({ reason_code: reason, granted_now: false, coins_awarded: 0, awarded_at: null })
    expect(await world.asOwner('select * from match_results')).toEqual([])
  })

  it('pays for at most 40 local matches a day', async () => {
    for (let n = 0; n < 40; n += 1) await grant(ann, `qp-${n}-aaaaaaaa`)
    expect(await grant(ann, 'qp-40-aaaaaaaa')).toMatchObject({ reason_code: 'DAILY_LIMIT', coins_balance: 9000 })
    expect(await grant(ann, 'qp-39-aaaaaaaa')).toMatchObject({ reason_code: 'ALREADY_GRANTED', coins_awarded: 150 })
    await world.setNow('2026-03-03T00:00:00Z')
    expect(await grant(ann, 'qp-40-aaaaaaaa')).toMatchObject({ reason_code: 'GRANTED' })
  })

  it('returns the XP total right after the payment again if the response was lost', async () => {
    const reachedXp = (await grant(ann, 'qp-1-aaaaaaaa')).xp_total
    await grant(ann, 'qp-2-aaaaaaaa')
    expect(await grant(ann, 'qp-1-aaaaaaaa')).toMatchObject({ reason_code: 'ALREADY_GRANTED', xp_total: reachedXp })
  })

  it('pays for a private match by the server’s record, not by what the page sends', async () => {
    await startMatch('ROOM01')
    expect(await grant(ann, 'ROOM01', 'win', 'private')).toMatchObject({ reason_code: 'NOT_IN_MATCH' })
    await endMatch('ROOM01', 'B')
    await endMatch('ROOM01', 'A')
    expect(await grant(ann, 'ROOM01', 'win', 'private')).toMatchObject({ coins_awarded: 50 })
    expect(await grant(bob, ' room01', 'loss', 'private', 'royal_green')).toMatchObject({
      coins_awarded: 150,
      match_id: 'ROOM01',
    })
    const eve = await world.newPlayer('eve')
    expect(await grant(eve, 'ROOM01', 'win', 'private')).toMatchObject({ reason_code: 'NOT_IN_MATCH' })
    await startMatch('ROOM02')
    await endMatch('ROOM02', 'A', true)
    expect(await grant(ann, 'ROOM02', 'win', 'private')).toMatchObject({ reason_code: 'NOT_IN_MATCH' })
  })

  it('lists finished matches that a player has not been paid for, but none that the player left', async () => {
    const unclaimed = (player: Player) => world.sql(player, 'select * from get_my_unclaimed_matches_v1()')
    await startMatch('ROOM01')
    expect(await unclaimed(ann)).toEqual([])
    await endMatch('ROOM01', 'A')
    await startMatch('ROOM02')
    await endMatch('ROOM02', 'A', true)
    const missedMatch = { match_id: 'ROOM01', seat_id: 'P1', hands_played: 9, lifelines_a: 4, lifelines_b: 0 }
    expect([await unclaimed(ann), await unclaimed(bob)]).toMatchObject([[missedMatch], []])
    await grant(ann, 'ROOM01', 'win', 'private')
    expect(await unclaimed(ann)).toEqual([])

    await world.asOwner(
      `insert into match_results (user_id, match_id, mode, outcome, match_type, hands_played, reason_code, coins, xp)
      select $1, 'OLD' || n, 'private', 'win', 'completed', 3, 'GRANTED', 150, 150 from generate_series(101, 139) n`,
      [ann.id],
    )
    await startMatch('ROOM03')
    await endMatch('ROOM03', 'A')
    expect(await unclaimed(ann), 'the daily limit is reached').toEqual([])
    await world.setNow('2026-03-03T10:00:00Z')
    expect(await unclaimed(ann), 'the next day').toMatchObject([{ match_id: 'ROOM03' }])
  })

  it('counts a paid match once, changes the rating for 304 only, and updates the profile', async () => {
    const record = (id: string) => world.call(ann, 'record_player_stats_v1', id, 'win', 3, 0, 0)
    expect(await record('qp-9-aaaaaaaa')).toMatchObject({ already_recorded: false, games_played: 0 })
    await grant(ann, 'qp-1-aaaaaaaa', 'win')
    await grant(ann, 'qp-2-aaaaaaaa', 'loss')
    await grant(ann, 'qp-3-aaaaaaaa', 'draw')
    const rows = await world.sql(ann, "select kestani29_open_match_v1('quick_match', 5, null, null) as id")
    const match29 = String(rows[0]?.id)
    // A match counts even if its start was never recorded.
    const unheard29 = 'k29-0f0e0d0c-0b0a-4908-8706-050403020100'
    for (const id of [match29, unheard29]) expect(await grant(ann, id, 'win')).toMatchObject({ coins_awarded: 150 })
    for (const id of ['qp-1-aaaaaaaa', 'qp-2-aaaaaaaa', 'qp-3-aaaaaaaa', match29, unheard29]) await record(id)
    expect(await record('qp-1-aaaaaaaa')).toEqual({
      match_id: 'qp-1-aaaaaaaa',
      already_recorded: true,
      games_played: 2,
      games_won: 1,
      games_lost: 1,
    })
    // Pages send the number of hands before the last one, so the value 3 means four hands per match.
    const career = { game: 'velmora304', matches_played: 2, matches_won: 1, hands_played: 8 }
    expect(await world.sql(ann, 'select * from get_my_career_v1()')).toEqual([career])
    expect((await world.call(ann, 'get_my_rank_v1')).rank).toEqual({
      rating: 1005,
      rating_peak: 1020,
      games_played: 2,
      games_won: 1,
      rank: 1,
      total_ranked: 1,
    })
    expect(await world.call(bob, 'get_public_profile_v1', ann.id)).toMatchObject({
      display_name: 'Ann',
      profile_level: 2,
      xp_total: 650,
      games_won: 1,
    })
  })
})

describe('game of 29', () => {
  it('lets only the owner close a match, once, and pays by its winner', async () => {
    const [row] = await world.sql(ann, "select kestani29_open_match_v1('quick_match', 5, null, null) as id")
    const id = String(row?.id)
    const close = (player: Caller, winner: string) =>
      world.call(player, 'kestani29_close_match_v1', id, winner, 11, winner === 'A' ? 6 : 2, winner === 'A' ? 2 : 6)
    await expect(close(bob, 'A')).rejects.toMatchObject({ code: '42501' })
    await close(ann, 'B')
    await close(ann, 'A')
    const stats = await world.sql(ann, 'select total_matches, total_wins, rating_mu from kestani29_user_stats')
    expect(stats).toEqual([{ total_matches: 1, total_wins: 0, rating_mu: 23.75 }])
    expect(await grant(ann, id, 'win')).toMatchObject({ coins_awarded: 50 })
    expect(await grant(bob, id, 'win')).toMatchObject({ reason_code: 'NOT_IN_MATCH' })
    expect(await world.call({ kind: 'visitor' }, 'kestani29_leaderboard_top_v1', 10)).toMatchObject({
      rank: 1,
      display_name: 'Ann',
    })
  })
})

it('keeps the highest number of hands of 29 that a device or the account has counted', async () => {
  const count = (hands: number) => world.call(ann, 'kestani29_count_hands_v1', hands)
  const handsInCareer = async () => {
    const rows = await world.sql(ann, "select hands_played from get_my_career_v1() where game = 'kestani29'")
    return rows[0]?.hands_played
  }
  await count(14)
  await count(9)
  expect(await handsInCareer()).toBe(14)
  const [row] = await world.sql(ann, "select kestani29_open_match_v1('quick_match', 5, null, null) as id")
  await world.call(ann, 'kestani29_close_match_v1', row?.id, 'A', 15, 6, 2)
  expect(await handsInCareer()).toBe(15)
  await expect(count(2_147_483_647)).rejects.toMatchObject({ code: '22023' })
})

it('still counts a player’s matches after a page has sent absurd numbers', async () => {
  const play = async (hands: number) => {
    const [row] = await world.sql(ann, "select kestani29_open_match_v1('quick_match', 5, null, null) as id")
    const id = String(row?.id)
    const pendingClose = world.call(ann, 'kestani29_close_match_v1', id, 'A', hands, 6, 2)
    const refusal = await pendingClose.then(
      () => null,
      (cause: unknown) => cause,
    )
    await world.call(ann, 'grant_match_reward_v2', id, 'quickplay', 'win', 'completed', hands, null)
    await world.call(ann, 'record_player_stats_v1', id, 'win', hands, hands, hands)
    await world.call(ann, 'update_onboarding_step_v1', 'first_bid', hands, hands)
    return refusal
  }
  for (const hands of [2_147_483_647, 2_147_483_647, -2_147_483_648, -2_147_483_648])
    expect(await play(hands)).toMatchObject({ code: '22023' })
  expect(await play(11)).toBeNull()
  expect(await world.sql(ann, 'select total_hands_played from kestani29_user_stats')).toEqual([
    { total_hands_played: 11 },
  ])
})

it.each([
  { matchesPerWin: 2, from: 50, change: -2.8 },
  { matchesPerWin: 2, from: 0, change: 2.8 },
  { matchesPerWin: 3, from: 25, change: -1 },
  { matchesPerWin: 3, from: 13, change: 0 },
])('with 1 of $matchesPerWin matches of 29 won, a rating of $from changes by $change', async (career) => {
  const { matchesPerWin, from, change } = career
  await world.asOwner('insert into kestani29_user_stats values ($1, 100, 50, 1000, $2, 1)', [ann.id, from])
  for (let n = 0; n < 30; n += 1) {
    const [row] = await world.sql(ann, "select kestani29_open_match_v1('quick_match', 5, null, null) as id")
    await world.call(ann, 'kestani29_close_match_v1', row?.id, n % matchesPerWin ? 'B' : 'A', 11, 6, 2)
  }
  const [stats] = await world.sql(ann, 'select rating_mu from kestani29_user_stats')
  expect(Number(stats?.rating_mu) - from).toBeCloseTo(change, 0)
})

it('never raises the shown rating of 29 after a defeat, and never lowers it after a victory', async () => {
  for (const [index, career] of ['B'.repeat(20), 'BABBBABBAB', 'ABAABAAAAAAAB'].entries()) {
    const player = await world.newPlayer(`career${index}`)
    let shown = 0
    for (const winner of career) {
      const [row] = await world.sql(player, "select kestani29_open_match_v1('quick_match', 5, null, null) as id")
      await world.call(player, 'kestani29_close_match_v1', row?.id, winner, 11, 6, 2)
      const [stats] = await world.sql(player, 'select rating_mu - 3 * rating_sigma as rating from kestani29_user_stats')
      const change = Math.max(0, Number(stats?.rating)) - shown
      expect(winner === 'A' ? change : -change, `${winner} in ${career}`).toBeGreaterThanOrEqual(0)
      shown += change
    }
    expect(shown > 0).toBe(career.includes('A'))
  }
})

it('counts at most 40 matches of 29 a day', async () => {
  const play = async () => {
    const [row] = await world.sql(ann, "select kestani29_open_match_v1('quick_match', 5, null, null) as id")
    await world.call(ann, 'kestani29_close_match_v1', row?.id, 'A', 11, 6, 2)
  }
  for (let n = 0; n < 42; n += 1) await play()
  const wins = async () => (await world.sql(ann, 'select total_wins from kestani29_user_stats'))[0]?.total_wins
  expect(await wins()).toBe(40)
  await world.setNow('2026-03-03T10:00:00Z')
  await play()
  expect(await wins()).toBe(41)
})

describe('rooms and leaving', () => {
  const leave = (player: Caller, room: string) =>
    world.call(player, 'apply_private_table_abandon_penalty_v1', room, room)

  it('uses each room code once, and claims a rematch room only while it is new', async () => {
    expect(await world.call(service, 'server_room_open_v1', 'ROOM01', null)).toEqual({ ok: true })
    expect(await world.call(service, 'server_room_open_v1', 'ROOM01', ann.id)).toEqual({ ok: false, reason: 'taken' })
    const insert = `insert into rooms (id, room_code, status, host_profile_id)
      select $1, $1, 'lobby', id from profiles where auth_user_id = $2`
    await world.sql(ann, insert, ['NEXT01', ann.id])
    await world.sql(ann, insert, ['NEXT02', ann.id])
    const claim = (room: string) => world.call(service, 'server_room_claim_v1', room)
    expect(await claim('NEXT01')).toEqual({ ok: true, host_user_id: ann.id })
    expect(await claim('NEXT01')).toMatchObject({ ok: false })
    await world.setNow('2026-03-02T10:11:00Z')
    expect(await claim('NEXT02')).toMatchObject({ ok: false, reason: 'not_found' })
  })

  it('does not reveal the codes of other rooms when a row is inserted', async () => {
    await world.call(service, 'server_room_open_v1', 'ROOM01', ann.id)
    const open = async (room: string) => {
      const insert = `insert into rooms (id, room_code, host_profile_id)
        select $1, $1, id from profiles where auth_user_id = $2 returning id`
      return (await world.sql(bob, insert, [room, bob.id]))[0]?.id
    }
    for (let n = 0; n < 5; n += 1) expect(await open('ROOM01')).toMatch(new RegExp(`^[${ROOM_CODE_ALPHABET}]{6}$`))
    const openTwice = `insert into rooms (id, room_code, host_profile_id)
      select $1, $1, id from profiles, generate_series(1, 2) where auth_user_id = $2`
    for (const room of ['ROOM01', 'NOSUCH'])
      await expect(world.sql(bob, openTwice, [room, bob.id])).rejects.toMatchObject({ code: '23514' })
    const sit = `insert into room_players (room_id, seat_id, team_id, profile_id, display_name)
      select $1, 'P2', 'B', id, 'Bob' from profiles where auth_user_id = $2`
    for (const room of ['ROOM01', 'NOSUCH'])
      await expect(world.sql(bob, sit, [room, bob.id])).rejects.toMatchObject({ code: '42501' })
    for (let n = 5; n < 20; n += 1) await open(`TRY${100 + n}`)
    await expect(open('TRY200')).rejects.toMatchObject({ code: '23514' })
  })

  it('charges the leaving penalty once, only during a hand, and never more than the balance', async () => {
    await startMatch('ROOM01')
    expect(await leave(ann, 'ROOM01')).toEqual({
      configured_penalty_coins: 1500,
      deducted_coins: 0,
      already_applied: false,
    })
    await world.call(service, 'server_match_phase_v1', 'ROOM01', true)
    expect(await leave(ann, 'ROOM01')).toMatchObject({ deducted_coins: 1500, already_applied: false })
    expect(await leave(ann, 'ROOM01')).toMatchObject({ deducted_coins: 1500, already_applied: true })
    expect(await world.call(service, 'server_seat_abandoned_v1', 'ROOM01', ann.id)).toMatchObject({
      already_applied: true,
    })
    await world.asOwner('select private.lock_wallet($1)', [bob.id])
    await world.asOwner('update wallets set coins = 700 where user_id = $1', [bob.id])
    expect(await world.call(service, 'server_seat_abandoned_v1', 'ROOM01', bob.id)).toMatchObject({
      deducted_coins: 700,
    })
    const eve = await world.newPlayer('eve')
    expect(await leave(eve, 'ROOM01')).toMatchObject({ configured_penalty_coins: 1500, deducted_coins: 0 })
    const costs = [ann, bob, eve].map((player) => world.call(player, 'get_my_leaving_cost_v1', 'room01'))
    expect(await Promise.all(costs)).toEqual([{ coins: 1500 }, { coins: 700 }, { coins: 0 }])
  })

  it('charges nothing for leaving computer players', async () => {
    await startMatch('ROOM01', true)
    await world.call(service, 'server_match_phase_v1', 'ROOM01', true)
    expect(await leave(ann, 'ROOM01')).toMatchObject({ deducted_coins: 0 })
    expect(await world.call(service, 'server_seat_abandoned_v1', 'ROOM01', ann.id)).toMatchObject({ deducted_coins: 0 })
  })

  it('refunds penalties for a room that a server restart has ended, and does not touch rooms of other servers', async () => {
    for (const room of ['ROOM01', 'OTHER1']) await startMatch(room)
    await world.call(service, 'server_match_phase_v1', 'ROOM01', true)
    expect(await leave(bob, 'ROOM01')).toMatchObject({ deducted_coins: 1500 })
    // Called by a game server with the rooms that it still has and those that it lost. Returns the rooms that are over.
    const reportRooms = (restoredCodes: string[], lostCodes: string[]) =>
      world.call(service, 'server_rooms_lost_v1', JSON.stringify(restoredCodes), 0, JSON.stringify(lostCodes))
    expect(await reportRooms(['ROOM01'], [])).toEqual({ ok: true, rooms: 0, over: [] })
    // Rooms that a server reports as lost are closed at once, whatever the current time.
    await world.setNow('2020-01-01T00:00:00Z')
    for (const rooms of [1, 0]) expect(await reportRooms([], ['ROOM01'])).toEqual({ ok: true, rooms, over: [] })
    expect(await reportRooms(['ROOM01'], [])).toEqual({ ok: true, rooms: 0, over: ['ROOM01'] })
    expect(await leave(ann, 'ROOM01')).toMatchObject({ deducted_coins: 0 })
    expect(await leave(bob, 'ROOM01')).toMatchObject({ deducted_coins: 0, already_applied: true })
    expect(await world.call(bob, 'get_my_leaving_cost_v1', 'ROOM01')).toEqual({ coins: 0 })
    expect(await world.asOwner('select coins::int as coins from wallets')).toEqual([{ coins: 3000 }, { coins: 3000 }])
    const statuses = () => world.asOwner('select id, status from rooms order by id')
    expect(await statuses()).toEqual([
      { id: 'OTHER1', status: 'playing' },
      { id: 'ROOM01', status: 'abandoned' },
    ])
    // If a server and its storage are gone for good, its rooms are closed because of their age.
    await world.setNow('2026-03-04T00:00:00Z')
    expect(await reportRooms([], [])).toMatchObject({ rooms: 1 })
  })

  it('refunds penalties from the time when the game server was down, but no earlier ones', async () => {
    const visitor: Caller = { kind: 'visitor' }
    const devices = ['device-0123456789abcdef', 'device-fedcba9876543210']
    const leaveAsGuest = (device: string) =>
      world.call(visitor, 'log_guest_device_abandon_v1', device, 'ROOM01', 'ROOM01', null)
    await startMatch('ROOM01')
    await world.call(service, 'server_match_phase_v1', 'ROOM01', true)
    await leave(ann, 'ROOM01')
    await leaveAsGuest(devices[0])
    await world.setNow('2026-03-02T10:01:00Z')
    await leave(bob, 'ROOM01')
    await leaveAsGuest(devices[1])
    await world.setNow('2026-03-02T10:02:00Z')
    const comeBack = () => world.call(service, 'server_rooms_lost_v1', JSON.stringify(['ROOM01']), 90)
    for (let n = 0; n < 2; n += 1) expect(await comeBack()).toEqual({ ok: true, rooms: 0, over: [] })
    const costs = [ann, bob].map((player) => world.call(player, 'get_my_leaving_cost_v1', 'ROOM01'))
    expect(await Promise.all(costs)).toEqual([{ coins: 1500 }, { coins: 0 }])
    const cooldownChecks = devices.map((device) => world.call(visitor, 'check_guest_device_cooldown_v1', device))
    expect(await Promise.all(cooldownChecks)).toMatchObject([{ blocked: true }, { blocked: false }])
  })

  it('blocks a guest’s device for longer after each abandoned match', async () => {
    const device = 'device-0123456789abcdef'
    const visitor: Caller = { kind: 'visitor' }
    const checkCooldown = () => world.call(visitor, 'check_guest_device_cooldown_v1', device)
    const labels: unknown[] = []
    for (const room of ['ROOM01', 'ROOM02', 'ROOM03']) {
      await startMatch(room)
      await world.call(visitor, 'log_guest_device_abandon_v1', device, room, room, null)
      labels.push((await checkCooldown()).cooldown_label)
      await world.call(service, 'server_match_phase_v1', room, true)
      await world.call(visitor, 'log_guest_device_abandon_v1', device, room, room, null)
      await world.call(visitor, 'log_guest_device_abandon_v1', device, room, room, null)
      labels.push((await checkCooldown()).cooldown_label)
    }
    // Leaving before the first hand changes nothing.
    expect(labels).toEqual([null, 'cooldown_5m', 'cooldown_5m', 'cooldown_1h', 'cooldown_1h', 'cooldown_24h'])
    await world.setNow('2026-03-03T10:01:00Z')
    expect(await checkCooldown()).toMatchObject({ blocked: false, cooldown_label: 'expired_cooldown_24h' })
    await world.setNow('2026-03-05T10:01:00Z')
    await world.call(visitor, 'check_guest_device_cooldown_v1', 'another-device-0123456789')
    expect(await world.asOwner('select device_id from guest_abandons')).toEqual([])
  })

  it('counts the finished matches against the player on a seat', async () => {
    for (const [room, winner, abandoned] of [
      ['ROOM01', 'A', false],
      ['ROOM02', 'B', false],
      ['ROOM03', 'A', true],
    ] as const) {
      await startMatch(room)
      await endMatch(room, winner, abandoned)
    }
    await startMatch('ROOM04')
    const count = (seat: string) => world.sql(ann, 'select * from get_seat_head_to_head_v1($1, $2)', ['ROOM04', seat])
    expect(await count('P2')).toEqual([{ my_wins: 1, opponent_wins: 1, total: 2 }])
    expect([await count('P1'), await count('P3'), await count('P4')]).toEqual([[], [], []])
  })
})

it('starts and ends each season at midnight UTC, whatever the time zone of the request', async () => {
  await world.asOwner('delete from ranked_seasons')
  await world.setNow('2025-12-02T10:00:00Z')
  await world.call({ kind: 'visitor' }, 'get_active_ranked_season_v1')
  await world.setNow('2026-09-01T10:00:00Z')
  await world.asOwner("select set_config('timezone', 'America/New_York', false)")
  await world.call({ kind: 'visitor' }, 'get_active_ranked_season_v1')
  await world.asOwner("select set_config('timezone', 'UTC', false)")
  const seasons = await world.asOwner(
    'select starts_at::text as start, ends_at::text as end from ranked_seasons where is_active',
  )
  expect(seasons).toEqual([{ start: '2026-08-29 00:00:00+00', end: '2026-11-27 00:00:00+00' }])
})
