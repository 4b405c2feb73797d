/*
 * Checks what the server's procedures pay and charge, by calling them in a real test database and
 * comparing the answers with exact numbers. The database is opened once and shared; before each
 * test it is emptied, its clock is set and ann is created again, so the sums can start from her
 * 3000 coins. The tests call procedures as a player, a visitor or the service, and move the clock
 * with setNow, because streaks, daily caps and cooldowns depend on it. Where an answer alone would
 * not prove a payment, coins or asOwner reads the tables directly.
 */
import { beforeAll, beforeEach, describe, expect, it } from 'vitest'
import type { Caller, Row, TestDatabase } from './testDatabase'
import { openTestDatabaseWithPrices } from './testDatabaseWithPrices'

let world: TestDatabase
let ann: Caller & { id: string }
const service: Caller = { kind: 'service' }

beforeAll(async () => {
  world = await openTestDatabaseWithPrices()
})

// The clock is set before ann is created, because later steps count from this moment: the referral
// tests, for example, continue 23 and 25 hours after it.
beforeEach(async () => {
  await world.empty()
  await world.setNow('2026-03-02T10:00:00Z')
  ann = await world.newPlayer('ann')
})

/**
 * Reads the table itself, so a wrong balance in a procedure's answer cannot hide a wrong wallet.
 * Without a wallet row the result is NaN, which equals none of the expected balances, so a missing
 * wallet fails a test instead of passing for 0.
 */
const coins = async (player: { id: string }) =>
  Number((await world.asOwner('select coins from wallets where user_id = $1', [player.id]))[0]?.coins)

describe('payments', () => {
  it('pays and charges once when a request is sent twenty times', async () => {
    // Each entry holds a request, the condition that marks an answer as the paying one, and the
    // balance afterwards. The order matters, because the balances build on each other: 3000 + 150
    // + 1000 + 500 - 3500 = 1150. The UUID is made inside the function, so the twenty purchases
    // carry twenty different keys, and a repeated key cannot be what stops the other nineteen.
    const purchases: [call: () => Promise<Row>, paid: (row: Row) => boolean, balance: number][] = [
      [() => world.call(ann, 'init_signed_in_wallet_v1'), (row) => row.grant_applied_now === true, 3000],
      [
        () => world.call(ann, 'grant_match_reward_v1', 'qp-1-abcdefgh', 'quickplay', 'win', 'completed', 3),
        (row) => row.granted_now === true && row.coins_awarded === 150,
        3150,
      ],
      [() => world.call(ann, 'grant_onboarding_completion_v1'), (row) => row.reason === 'granted', 4150],
      [() => world.call(ann, 'claim_daily_bonus_v1'), (row) => row.claimed_now === true, 4650],
      [
        () => world.call(ann, 'unlock_card_back_v1', 'back_kolam', 3500, crypto.randomUUID()),
        (row) => row.reason === 'ok',
        1150,
      ],
    ]
    for (const [call, paid, balance] of purchases) {
      // The requests are started without waiting for each other, so a procedure that first checks
      // and then pays without a lock could pay twice here.
      const results = await Promise.all(Array.from({ length: 20 }, call))
      expect(results.filter(paid)).toHaveLength(1)
      expect(await coins(ann)).toBe(balance)
    }
    // The sum has no filter by player, which works because ann is the only one in this test. It
    // must match the wallet, so the starting 3000 coins need a ledger row like any other payment.
    const [ledger] = await world.asOwner("select sum(delta)::int as coins from wallet_ledger where currency = 'coins'")
    expect(ledger?.coins).toBe(1150)
  })

  it('never charges more than the balance, or than the price that the page has shown', async () => {
    await world.call(ann, 'init_signed_in_wallet_v1')
    // A price that differs from the current one is refused even though 1000 coins would be
    // affordable, and the answer still carries the unchanged balance.
    expect(await world.call(ann, 'unlock_card_back_v1', 'back_crimson_lacquer', 1000, 'key')).toEqual({
      ok: false,
      reason: 'price_mismatch',
      coins_balance_after: 3000,
    })
    // Uses the same key as the refused call before it, and still gets an answer of its own.
    expect(await world.call(ann, 'unlock_card_back_v1', 'back_night', 8000, 'key')).toEqual({
      ok: false,
      reason: 'insufficient_balance',
      coins_balance_after: 3000,
    })
    // Taking 3001 from 3000 would leave -1. The code 23514 is PostgreSQL's check violation, so
    // this limit holds in the database even when the owner moves money without a purchase
    // procedure.
    await expect(
      world.asOwner("select private.move_money($1, 'coins', -3001, 'SUPPORT_REVOKE', 'x')", [ann.id]),
    ).rejects.toMatchObject({ code: '23514' })
    expect(await coins(ann)).toBe(3000)
  })

  it('sells a deck once, and only at the current price', async () => {
    const buy = (deck: string, price: number) => world.call(ann, 'unlock_deck_v1', deck, price)
    // No request has set up the wallet before this, so the purchase procedures must handle a
    // player whose first request is a purchase.
    expect(await buy('caravan_bronze', 4500)).toMatchObject({ ok: false, reason: 'insufficient_balance' })
    expect(await buy('jade_pavilion', 1)).toMatchObject({ ok: false, reason: 'price_mismatch' })
    expect(await buy('deck_of_2031', 0)).toMatchObject({ ok: false, reason: 'unknown_deck_id' })
    // Nine purchases overlap, but one is charged: 3000 - 2000 = 1000.
    const results = await Promise.all(Array.from({ length: 9 }, () => buy('jade_pavilion', 2000)))
    // Which request wins is not known, so the reasons are sorted before they are compared;
    // 'already_owned' sorts before 'ok'.
    expect(results.map(({ reason }) => reason).sort()).toEqual([...Array(8).fill('already_owned'), 'ok'])
    expect(await coins(ann)).toBe(1000)
    const { owned_ids: ownedDecks } = await world.call(ann, 'get_my_decks_v1')
    // The first three decks belong to ann without a purchase in this test, and the bought one
    // comes last.
    expect(ownedDecks).toEqual(['emerald_gold', 'onyx_platinum', 'sapphire_brass', 'jade_pavilion'])
  })

  it('pays the XP of each mission and season tier once, and nothing for unknown ones', async () => {
    const claim = (name: string) => world.call(ann, 'claim_progress_xp_v1', name)
    const results = await Promise.all(Array.from({ length: 9 }, () => claim('mission/2026-03-02/win_one_match')))
    // The default sort compares numbers as text, which is enough here because '0' comes before
    // '150'.
    expect(results.map(({ xp_awarded: xp }) => Number(xp)).sort()).toEqual([...Array(8).fill(0), 150])
    // Names that must pay nothing with the clock at 2026-03-02: missions from four weeks ago, from
    // next week and on a day that does not exist, an unknown mission, tiers and a season without a
    // reward, and a name of another form. The total stays at 250, which is the starting 100 and
    // the mission's 150.
    const untrue = [
      'mission/2026-02-01/win_one_match',
      'mission/2026-03-09/win_one_match',
      'mission/2026-02-31/win_one_match',
      'mission/2026-03-02/win_all',
      'season/s1/free/5',
      'season/s1/premium/2',
      'season/s9/free/1',
      'coins/1000',
    ]
    for (const name of untrue) expect(await claim(name), name).toMatchObject({ xp_awarded: 0, xp_total: 250 })
    expect(await claim('season/s1/free/1')).toMatchObject({ xp_awarded: 100, xp_total: 350 })
    expect(await claim('season/s1/premium/3')).toMatchObject({ xp_awarded: 200, xp_total: 550 })
    // The mission is dated exactly seven days before the clock and is still paid, while the one of
    // 2026-02-01 above was not.
    const lateClaim = await claim('mission/2026-02-23/play_three_hands')
    expect(lateClaim, 'from a device that was offline for a week').toMatchObject({ xp_awarded: 75, xp_total: 625 })
    // The late mission of 2026-02-23 is absent from this list, although its 75 XP were paid. A
    // client therefore cannot take the list for a full history of claims.
    const claims = ['mission/2026-03-02/win_one_match', 'season/s1/free/1', 'season/s1/premium/3']
    expect(await world.call(ann, 'get_my_progress_claims_v1')).toEqual({ claims })
  })

  it('returns the same balance to a new player, whichever lobby request is first', async () => {
    // Reading the status already reports the starting balance but does not use up the grant: the
    // next call still answers with grant_applied_now true, and the coins stay at 3000 rather than
    // 6000.
    expect(await world.call(ann, 'get_daily_claim_status_v1')).toMatchObject({ coins_balance: 3000, xp_total: 100 })
    expect(await world.call(ann, 'init_signed_in_wallet_v1')).toEqual({
      user_id: ann.id,
      coins_balance: 3000,
      gems_balance: 50,
      xp_total: 100,
      trophies_balance: 0,
      grant_applied_now: true,
    })
  })
})

describe('daily bonus and wheel', () => {
  // Claims on nine days in a row, so the last two show the streak starting again: day seven pays
  // 3000, and the days after it 500 and 750.
  it('pays the seven-day schedule, and then starts over', async () => {
    const days = [2, 3, 4, 5, 6, 7, 8, 9, 10]
    const offeredCoins: unknown[] = []
    for (const day of days) {
      await world.setNow(`2026-03-${String(day).padStart(2, '0')}T23:59:00Z`)
      // The status has to be read before the claim, because the claim changes it. The offer made
      // here is then compared with the streak day and the coins that the claim really gives.
      const before = await world.call(ann, 'get_daily_claim_status_v1')
      const claim = await world.call(ann, 'claim_daily_bonus_v1')
      expect(claim).toMatchObject({ claimed_now: true, can_claim: false, current_streak_day: before.next_streak_day })
      expect(Number(claim.coins_balance) - Number(before.coins_balance)).toBe(before.coins_available)
      offeredCoins.push(before.coins_available)
    }
    expect(offeredCoins).toEqual([500, 750, 1000, 1250, 1500, 2000, 3000, 500, 750])
  })

  // Each pair is a local time and the expected streak day, or 'claimed' if the UTC day already has
  // a claim. In New York, 21:00 on 3 March is 02:00 UTC on 4 March, so 18:30 on 4 March falls on
  // the same UTC day and is refused, while 19:05 is in the next one. In the last case, the break
  // from 12:00 to 11:59 two days later is 47:59 hours and continues the streak; the next one is
  // 48:01 hours and starts again at 1.
  it.each([
    [
      'evenings in New York, where the UTC day begins at 19:00',
      [
        ['2026-03-02T18:30-05:00', 1],
        ['2026-03-03T21:00-05:00', 2],
        ['2026-03-04T18:30-05:00', 'claimed'],
        ['2026-03-04T19:05-05:00', 3],
        ['2026-03-06T18:55-05:00', 4],
      ],
    ],
    [
      'mornings and evenings in Colombo, where it begins at 5:30',
      [
        ['2026-03-02T05:20+05:30', 1],
        ['2026-03-02T05:40+05:30', 2],
        ['2026-03-02T23:00+05:30', 'claimed'],
        ['2026-03-04T05:35+05:30', 3],
      ],
    ],
    [
      'claims around midnight UTC',
      [
        ['2026-03-02T23:59Z', 1],
        ['2026-03-03T00:01Z', 2],
        ['2026-03-03T23:59Z', 'claimed'],
        ['2026-03-04T00:00Z', 3],
      ],
    ],
    [
      'breaks of a minute less than 48 hours, and of a minute more',
      [
        ['2026-03-02T12:00Z', 1],
        ['2026-03-04T11:59Z', 2],
        ['2026-03-06T12:00Z', 1],
      ],
    ],
  ] as const)('a streak continues for 48 hours after a claim: %s', async (_, claims) => {
    // The clock goes back before eve is created, because the earliest claim, 05:20 in Colombo, is
    // 23:50 UTC on 1 March. She would otherwise claim before her account exists.
    await world.setNow('2026-03-01T00:00Z')
    const eve = await world.newPlayer('eve')
    for (const [time, day] of claims) {
      await world.setNow(time)
      const bonus = await world.call(eve, 'claim_daily_bonus_v1')
      const spin = await world.call(eve, 'spin_daily_wheel_v1')
      // The bonus and the wheel are called at the same moments, so both must follow the same rule
      // for days and streaks.
      expect([bonus.claimed_now, spin.spun_now], time).toEqual([day !== 'claimed', day !== 'claimed'])
      if (day !== 'claimed') expect([bonus.current_streak_day, spin.streak_day], time).toEqual([day, day])
    }
  })

  it('pays the prize of the drawn slot, doubled on the seventh day', async () => {
    // Coins by slot index. Slot 6 has no coins and gives 500 XP instead. The slot is read from the
    // answer and the prize worked out from it, so the test holds for any draw: slot 3 gives 1000
    // coins, and 2000 on day seven.
    const base = [200, 400, 600, 1000, 1500, 3000, 0, 6000]
    for (let day = 1; day <= 8; day += 1) {
      await world.setNow(`2026-03-0${day}T12:00:00Z`)
      const before = await world.call(ann, 'get_daily_spin_status_v1')
      const spin = await world.call(ann, 'spin_daily_wheel_v1')
      const slot = Number(spin.last_slot_index)
      const times = day === 7 ? 2 : 1
      expect(before).toMatchObject({ can_spin: true, streak_day: day === 8 ? 1 : day })
      expect(spin).toMatchObject({
        spun_now: true,
        last_multiplier: times,
        last_awarded_coins: Number(base[slot]) * times,
        last_awarded_xp: slot === 6 ? 500 * times : 0,
      })
      expect(Number(spin.coins_balance) - Number(before.coins_balance)).toBe(spin.last_awarded_coins)
      // A second spin on the same day returns the whole first result again, so a client that lost
      // the answer can still show the prize.
      expect(await world.call(ann, 'spin_daily_wheel_v1')).toEqual({ ...spin, spun_now: false })
    }
  })

  it('draws one slot a day, even if a player makes the request fail', async () => {
    const eve = await world.newPlayer('eve')
    const slots = new Set<string>()
    // A failed request is rolled back, but its error message reveals the drawn slot.
    const lookAndFail = () => world.sql(eve, 'select last_slot_index::text::uuid from spin_daily_wheel_v1()')
    // Success and failure both become text in one set. If a retry drew a new slot, or one request
    // did not fail, the set would have a second entry.
    for (let n = 0; n < 12; n += 1) slots.add(await lookAndFail().then(String, ({ message }: Error) => message))
    // The failed requests must not have used up the spin: this one still pays, and for the very
    // slot that the messages named.
    const { last_slot_index: slot, spun_now } = await world.call(eve, 'spin_daily_wheel_v1')
    expect([[...slots], spun_now]).toEqual([[`invalid input syntax for type uuid: "${slot}"`], true])
  })

  // Feeds the midpoints of a hundred equal parts, 0.005 to 0.995, into the function that turns a
  // number into a slot, so the hits are percentages and no random draw is involved. Midpoints also
  // stay clear of the limits between slots: the first 25 end at 0.245, just below 0.25.
  it('draws each slot with its own probability', async () => {
    const slotShares = await world.asOwner(`
      select private.wheel_slot((n + 0.5) / 100) as slot, count(*)::int as hits
      from generate_series(0, 99) n group by 1 order by 1`)
    expect(slotShares.map((row) => row.hits)).toEqual([25, 25, 22, 13, 7, 4, 3, 1])
  })
})

describe('testers', () => {
  it('tops up an operator to the balance for the most expensive table, and pays a closed tester once', async () => {
    await world.asOwner('insert into internal_testers (user_id) values ($1)', [ann.id])
    const bob = await world.newPlayer('bob')
    await world.asOwner('insert into closed_testers (user_id) values ($1)', [bob.id])
    const fill = 'ensure_internal_tester_wallet_v1'
    // A top-up fills the wallet to a level instead of adding a fixed sum: 100000 - 3000 = 97000,
    // and then 0 while the wallet is full.
    expect(await world.call(ann, fill)).toMatchObject({
      coins_granted: 97000,
      balance_after: 100000,
      grant_applied: true,
    })
    expect(await world.call(ann, fill)).toMatchObject({ coins_granted: 0, balance_after: 100000, grant_applied: false })
    const claim = 'claim_closed_test_grant_v1'
    const firstClaim = await world.call(bob, claim)
    expect(firstClaim).toMatchObject({
      grant_applied: true,
      coins_granted: 20000,
      balance_before: 3000,
      coins_balance: 23000,
    })
    // The repeated claim pays nothing and still reports the time of the first one.
    expect(await world.call(bob, claim)).toMatchObject({
      grant_applied: false,
      coins_granted: 0,
      granted_at: firstClaim.granted_at,
    })
  })
})

describe('referrals', () => {
  it('pays both players once, or returns the reason for not paying', async () => {
    const bob = await world.newPlayer('bob')
    const eve = await world.newPlayer('eve')
    const code = String((await world.call(ann, 'get_referral_stats_v1')).referral_code)
    // Codes leave out 0, 1, I, L, O and U.
    expect(code).toMatch(/^[2-9A-HJKMNP-TV-Z]{8}$/)
    // Eve's match is 25 hours old when she enters the code, which is too long ago; the next test
    // allows one that is 23 hours old.
    await world.call(eve, 'grant_match_reward_v1', 'qp-1-abcdefgh', 'quickplay', 'win', 'completed', 3)
    await world.setNow('2026-03-03T11:00Z')

    // The calls run in this order, and it matters: bob's refused attempts come before his valid
    // one, which must not be spoiled by them, and the last call depends on it. The valid text has
    // a leading space and small letters, so the code is normalized first. The unknown code is well
    // formed and is switched if ann happens to have it.
    const forbiddenCalls: [Caller, string, string][] = [
      [{ kind: 'visitor' }, code, 'unauthenticated'],
      [bob, 'short', 'invalid_code'],
      [bob, code === '22222222' ? '33333333' : '22222222', 'code_not_found'],
      [ann, code, 'self_referral'],
      [eve, code, 'invitee_already_played'],
      [bob, ` ${code.toLowerCase()}`, 'granted'],
      [bob, code, 'already_redeemed'],
    ]
    for (const [caller, text, status] of forbiddenCalls) {
      expect(await world.call(caller, 'apply_referral_v1', text)).toMatchObject({ status })
    }
    // Each side receives 2000 coins on top of 3000.
    expect([await coins(ann), await coins(bob)]).toEqual([5000, 5000])
    expect(await world.call(ann, 'get_referral_stats_v1')).toEqual({
      referral_code: code,
      total_invited: 1,
      total_coins_earned: 2000,
    })
  })

  it('pays for a newcomer who has played before the code arrived, in the day before', async () => {
    const bob = await world.newPlayer('bob')
    const code = (await world.call(ann, 'get_referral_stats_v1')).referral_code
    await world.call(bob, 'grant_match_reward_v1', 'qp-1-abcdefgh', 'quickplay', 'loss', 'completed', 3)
    await world.setNow('2026-03-03T09:00Z')
    expect(await world.call(bob, 'apply_referral_v1', code)).toMatchObject({ status: 'granted' })
    expect(await coins(ann)).toBe(5000)
  })

  it('pays every invited friend, and the inviter for ten friends a day', async () => {
    const code = (await world.call(ann, 'get_referral_stats_v1')).referral_code
    const invite = async (name: string) => world.call(await world.newPlayer(name), 'apply_referral_v1', code)
    // All twelve friends get their 2000 coins, but ann is paid for ten: 3000 + 10 * 2000 = 23000.
    for (let n = 0; n < 12; n += 1) {
      expect(await invite(`friend${n}`)).toMatchObject({ status: 'granted', invitee_coins_balance_after: 5000 })
    }
    expect(await coins(ann)).toBe(23_000)
    // One second into the next UTC day, 14 hours later, the limit has started again. Unpaid
    // invitations still count as invited, so there are 13 friends but 11 payments of 2000.
    await world.setNow('2026-03-03T00:00:01Z')
    await invite('tomorrow')
    expect(await world.call(ann, 'get_referral_stats_v1')).toMatchObject({
      total_invited: 13,
      total_coins_earned: 22_000,
    })
  })
})

describe('rewarded advertisements', () => {
  const unit = 'ca-app/1234567890'
  // Reports a view for ann with an id built from the watcher, the unit and the time of the view.
  // The same time gives the same id, which is how the tests repeat a request. The default for
  // watchedBy is evaluated at each call, so it is the ann of the current test.
  const view = (at: string, placement: string | null, watchedBy = ann) => {
    const id = `cl:${watchedBy.id.slice(0, 8)}:${unit.slice(-10)}:${Date.parse(at).toString(36)}`
    return world.call(service, 'server_verify_rewarded_ad_v1', ann.id, id, unit, placement)
  }

  // The first view is a week ahead of the second. It must neither block the second nor count
  // towards its day, so both are the first grant of their day.
  it('has no cooldown after a view whose date is in the future because of a wrong clock', async () => {
    for (const at of ['2026-03-09T08:00:00Z', '2026-03-02T08:00:00Z']) {
      await world.setNow(at)
      expect(await view(at, 'post_match_loss_consolation')).toMatchObject({ status: 'granted', grants_today: 1 })
    }
  })

  // The cap follows the UTC day: 00:01 is paid although the last payment was eleven minutes ago.
  it('pays for the daily advertisements of the lobby once a day, also for one shortly after midnight', async () => {
    for (const [at, status] of [
      ['2026-03-02T23:50:00Z', 'granted'],
      ['2026-03-02T23:59:00Z', 'daily_cap_reached'],
      ['2026-03-03T00:01:00Z', 'granted'],
    ]) {
      await world.setNow(at)
      expect(await view(at, 'lobby_daily_chest')).toMatchObject({ status })
    }
  })

  it('pays for a view once, and does not count it again if the request is repeated on the next day', async () => {
    const watchedAt = '2026-03-02T20:00:00Z'
    await world.setNow(watchedAt)
    expect(await view(watchedAt, 'lobby_daily_chest')).toMatchObject({ status: 'granted', grants_today: 1 })
    await world.setNow('2026-03-03T08:00:00Z')
    expect(await view('2026-03-03T08:00:00Z', null)).toMatchObject({ coins_balance: 3600 })
    // Repeats the id of the day before. The answer reports the original 500 coins, but today's
    // count stays 0 and the balance stays 3000 + 500 + 100 = 3600.
    expect(await view(watchedAt, 'lobby_daily_chest')).toMatchObject({
      status: 'granted',
      coins_credited: 500,
      grants_today: 0,
      coins_balance: 3600,
    })
  })

  // Here the paid view is one second ahead of the clock, not a week as in the earlier test, and
  // its cooldown applies.
  it('applies the cooldown to a view that is older than the last paid one', async () => {
    for (const [at, status] of [
      ['2026-03-02T08:00:01Z', 'granted'],
      ['2026-03-02T08:00:00Z', 'cooldown_active'],
    ]) {
      await world.setNow(at)
      expect(await view(at, null)).toMatchObject({ status })
    }
  })

  it('applies the cooldown and the daily cap, and returns the same result for a repeated view', async () => {
    const results: unknown[] = []
    // The second 08:31 has the same id as the first, so it returns 'granted' with count 2 instead
    // of using the third grant. The three paid views bring 100 coins each, which gives 3300.
    for (const time of ['08:00', '08:05', '08:31', '08:31', '09:02', '09:33']) {
      const at = `2026-03-02T${time}:00Z`
      await world.setNow(at)
      const { status, grants_today: today } = await view(at, 'post_match_loss_consolation')
      results.push([status, today])
    }
    expect(results).toEqual([
      ['granted', 1],
      ['cooldown_active', 1],
      ['granted', 2],
      ['granted', 2],
      ['granted', 3],
      ['daily_cap_reached', 3],
    ])
    expect(await coins(ann)).toBe(3300)
  })

  it('pays for a view although the clock of the device is wrong', async () => {
    await world.setNow('2026-03-02T10:00:00Z')
    // The id says 12:00 while the server says 10:00. The cooldown runs from the server's time: 300
    // seconds remain, not the 7500 that counting from the id would give.
    expect(await view('2026-03-02T12:00:00Z', null)).toMatchObject({
      status: 'granted',
      cooldown_seconds_remaining: 300,
    })
  })

  it('rejects transaction ids of other players, and unknown or disabled placements', async () => {
    await world.setNow('2026-03-02T10:00:00Z')
    const ben = await world.newPlayer('ben')
    // The request is for ann, but the id begins with ben's player id.
    expect(await view('2026-03-02T10:00:00Z', null, ben)).toMatchObject({ status: 'invalid_transaction' })
    expect(await view('2026-03-02T10:00:00Z', 'season_pass_xp_boost')).toMatchObject({ status: 'placement_not_live' })
    await world.asOwner('insert into internal_testers (user_id) values ($1)', [ann.id])
    const setConfigProcedure = 'set_ad_serve_config_authd_v1'
    await world.call(ann, setConfigProcedure, false, JSON.stringify({ lobby_daily_chest: true }), 0, null, 'test')
    // Sends one placement, and the answer must still contain the other from the call before, so
    // settings are merged and not replaced.
    const merged = await world.call(
      ann,
      setConfigProcedure,
      false,
      JSON.stringify({ post_match_coin_boost: false }),
      0,
      null,
      'test',
    )
    expect(merged.kill_switch_per_placement).toEqual({ lobby_daily_chest: true, post_match_coin_boost: false })
    expect(await view('2026-03-02T10:00:00Z', 'lobby_daily_chest')).toMatchObject({ status: 'killed' })
    // The same id was refused twice before this and is paid now, so a refusal does not use up a
    // view.
    expect(await view('2026-03-02T10:00:00Z', null)).toMatchObject({ status: 'granted', coins_credited: 100 })
    // The code 22023 is PostgreSQL's error for an invalid parameter value.
    await expect(world.call(ann, setConfigProcedure, false, '{}', 101, null, 'test')).rejects.toMatchObject({
      code: '22023',
    })
    await world.call(ann, setConfigProcedure, true, '{}', 0, null, 'test')
    // With the general switch on, even an id that was just paid gets 'killed'.
    expect(await view('2026-03-02T10:00:00Z', 'Call this number')).toMatchObject({ status: 'killed' })
    // The unknown placement was stopped too, but its text must not end up in the event table.
    const stopped = "select placement_id from ad_funnel_events where event_kind = 'kill_switched'"
    expect(await world.asOwner(stopped)).toEqual([{ placement_id: 'lobby_daily_chest' }])
  })
})
