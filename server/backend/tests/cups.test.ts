/*
 * Plays whole cups against a test database: players pay to enter, pairs are drawn, results are
 * reported, and prizes or refunds are booked to wallets. The helpers follow that order, from
 * `withEntrants` through `seed` and `report` to `close`, and share one database that is emptied
 * before each test. Tests set the clock of the database themselves, and the answer to a call
 * depends on the time that was set last. Besides the returned values, they compare stored matches,
 * ledger entries and leaderboards.
 */
import { beforeAll, beforeEach, expect, it } from 'vitest'
import type { Caller, Row, TestDatabase } from './testDatabase'
import { openTestDatabaseWithPrices } from './testDatabaseWithPrices'

type Player = { kind: 'player'; id: string }
type Pair = 'p1' | 'p2'
const service: Caller = { kind: 'service' }
const slug = 'fathers-day'
let world: TestDatabase

beforeAll(async () => {
  world = await openTestDatabaseWithPrices()
})

beforeEach(() => world.empty())

const enter = (player: Caller, phase = 'open', coins = 2500) =>
  world.call(player, 'tournament_enter_v1', slug, phase, coins, null, null)

/**
 * Sets the clock to a time in the open round before anyone enters, so tests call this before
 * `seed`. Players enter one after another, and the returned order is the order of entry, on which
 * expectations about pairs rely.
 */
async function withEntrants(count: number) {
  await world.setNow('2026-06-21T07:00:00Z')
  const players: Player[] = []
  for (let n = 0; n < count; n += 1) {
    const player = await world.newPlayer(`player${n}`)
    players.push(player)
    // New players own 3,000 coins, of which the fee of 2,500 leaves 500.
    expect(await enter(player)).toMatchObject({ reason_code: 'ENTERED', coins_balance: 500 })
  }
  return players
}

/**
 * Moves the clock past the end of the open round, which is over at 14:00, and then draws the
 * pairs. The clock stays at 14:30 until a test sets it again.
 */
async function seed() {
  await world.setNow('2026-06-21T14:30:00Z')
  return world.call(service, 'server_tournament_seed_v1', slug)
}
const close = () => world.call(service, 'server_tournament_close_v1', slug)

/**
 * Reads as a signed-out visitor, so the tests also depend on matches being public. The order makes
 * positions meaningful: in the final phase, 0 and 1 are the semifinals, 2 is the final and 3 is
 * the match for third place.
 */
const matchesOf = (phase: string) =>
  world.sql(
    { kind: 'visitor' },
    'select * from tournament_event_matches where event_slug = $1 and phase_key = $2 order by round_index, match_index',
    [slug, phase],
  )
/**
 * Only the id of the match is sent, so a row read before later changes can still be reported. The
 * answer is returned unchecked, and callers that depend on success must compare it.
 */
const report = (match: Row | undefined, winner: string, status = 'completed') =>
  world.call(service, 'server_tournament_result_v1', match?.id, winner, null, status)
/**
 * Returns the ids of both partners of one side, which are empty where no pair has arrived yet or
 * an account was deleted.
 */
const pairOf = (side: Pair, match?: Row) => [match?.[`${side}_user_id`], match?.[`${side}_partner_user_id`]]
const deletePlayers = (...users: unknown[]) => world.asOwner('delete from auth.users where id = any ($1)', [users])

it('charges the entry fee once, and only in the open round', async () => {
  const players = await withEntrants(1)
  const ann = players[0] as Player
  const bob = await world.newPlayer('bob')
  expect(await enter(ann)).toMatchObject({ reason_code: 'ALREADY_ENTERED', entry_coins_paid: 0, coins_balance: 500 })
  expect(await enter(bob, 'open', 1)).toMatchObject({ reason_code: 'INVALID_INPUT' })
  expect(await enter(bob, 'cup', 0)).toMatchObject({ reason_code: 'INVALID_PHASE' })
  // One coin less than the fee is the closest balance that must be refused.
  await world.asOwner('update wallets set coins = 2499 where user_id = $1', [bob.id])
  expect(await enter(bob)).toMatchObject({ reason_code: 'INSUFFICIENT_COINS', entry_id: null })
  // The round is already over at 14:00 sharp. Bob still has only 2,499 coins, so this answer also
  // shows that the phase is checked before the balance.
  await world.setNow('2026-06-21T14:00:00Z')
  expect(await enter(bob)).toMatchObject({ reason_code: 'INVALID_PHASE' })
  // A request that began before the end, and waited until the pairs were drawn.
  await seed()
  await world.setNow('2026-06-21T13:58:00Z')
  expect(await enter(bob)).toMatchObject({ reason_code: 'INVALID_PHASE' })
})

it('refunds all fees after the open round if there are too few players', async () => {
  await withEntrants(7)
  // The clock still shows the morning, when players can enter, so drawing the pairs is refused and
  // nothing is refunded yet.
  expect(await world.call(service, 'server_tournament_seed_v1', slug)).toMatchObject({
    ok: false,
    reason: 'still_open',
  })
  // The second call must not refund again. Seven players are one short of the eight with which
  // other tests play a cup.
  for (let n = 0; n < 2; n += 1) await seed()
  await world.setNow('2026-06-21T22:01:00Z')
  // Nothing is left to refund here, because `seed` has already returned the fees. The wallets
  // below show the full 3,000 coins again.
  expect(await close()).toEqual({ ok: true, cancelled: true, refunded: 0 })
  expect(await world.asOwner('select coins::int, count(*)::int as players from wallets group by 1')).toEqual([
    { coins: 3000, players: 7 },
  ])
})

/**
 * Returns the time that lies this many days after the end of the final at 22:00. Negative and
 * fractional counts work: -0.1 is 2.4 hours before the end, and 0.01 is about 14 minutes after it.
 */
const days = (count: number) => new Date(Date.parse('2026-06-21T22:00:00Z') + count * 86_400_000).toISOString()

/**
 * Results by match: "cup 0.1" is the second match of the first round, and "*" stands for all others. A match without a
 * result is not reported.
 */
type Results = Record<string, Pair | 'neither' | undefined>

async function reportAll(results: Results) {
  // The matches are read once per pass, so their status can be out of date by the end of it. The
  // second pass over the final phase sees what the reports of the first one have changed.
  for (const phase of ['cup', 'final', 'final'])
    for (const match of await matchesOf(phase)) {
      const name = `${phase} ${match.round_index}.${match.match_index}`
      // The check with `in` lets a match that is listed as undefined stay without a result,
      // although "*" covers the others. Reading `results[name] ?? results['*']` instead would
      // report it.
      const result = name in results ? results[name] : results['*']
      if (match.status === 'scheduled' && result) await report(match, result)
    }
}

/** Returns the share of each pair in the prize pool in percent, the highest one first. */
async function readPrizes(pool = 38_000) {
  // Prizes are grouped by the pairs of the first cup round, since each pair without a bye appears
  // there exactly once. Joining all rounds would count the coins of pairs that advanced several
  // times.
  const pairs = await world.asOwner(`
    select sum(delta)::int as coins from wallet_ledger join tournament_event_matches
      on user_id in (p1_user_id, p1_partner_user_id, p2_user_id, p2_partner_user_id)
    where reason_code = 'TOURNAMENT_PRIZE_COINS' and phase_key = 'cup' and round_index = 0
    group by match_index, user_id in (p1_user_id, p1_partner_user_id) order by coins desc`)
  const coins = pairs.map((pair) => Number(pair.coins))
  // After a refund there are no prizes, and `reduce` without an initial value would throw on an
  // empty list. Otherwise the prizes must add up to the pool to the coin, which the rounded
  // percentages below could not show.
  if (coins.length > 0) expect(coins.reduce((sum, prize) => sum + prize)).toBe(pool)
  // Rounding can make the shares add up to more than 100: two pairs that split 25 percent get 12.5
  // each, shown as 13.
  return coins.map((prize) => Math.round((100 * prize) / pool))
}

/**
 * Match 1 in the second round of the final phase. The final itself is "final 1.0".
 */
const THIRD_PLACE = 'final 1.1'
/** Each row contains the reported results by day after the final, and the day on which the cup is paid. */
const CUPS: [title: string, results: Record<number, Results>, paidOnDay: number, prizes: number[], players?: number][] =
  [
    ['all results are known in time', { [-0.1]: { '*': 'p1' } }, 0.01, [50, 25, 15, 10]],
    ['all results are known the morning after', { 0.5: { '*': 'p2' } }, 0.5, [50, 25, 15, 10]],
    ['the second result is known after days', { 0.5: { 'cup 0.2': 'p2' }, 6: { '*': 'p1' } }, 6, [50, 25, 15, 10]],
    ['nobody plays for third place', { 0.01: { '*': 'p1', [THIRD_PLACE]: undefined } }, 7.01, [50, 25, 13, 13]],
    ['the final has no result', { 0.01: { '*': 'p1', 'final 1.0': undefined } }, 7.01, [38, 38, 15, 10]],
    [
      'an operator knows that nobody came to the final',
      { 0.5: { '*': 'p1', 'final 1.0': 'neither' } },
      0.5,
      [38, 38, 15, 10],
    ],
    ['neither pair comes to a semifinal', { 0.01: { '*': 'p1', 'final 0.1': 'neither' } }, 0.01, [50, 25, 13, 13]],
    [
      'neither pair comes to a quarterfinal',
      { 0.01: { '*': 'p1', 'cup 0.3': 'neither' } },
      0.01,
      [50, 25, 15, 3, 3, 3],
    ],
    ['only one result is ever known', { 0.5: { 'cup 0.0': 'p1' } }, 7.01, [50, 25, 4, 4, 4, 4, 4, 4]],
    [
      'half of a cup of 32 is never played',
      { 0.01: { '*': 'p1', 'cup 0.0': undefined, 'cup 0.1': undefined, 'cup 0.2': undefined, 'cup 0.3': undefined } },
      7.01,
      [50, 25, 13, 13],
      32,
    ],
    ['no result is known after a day', { 2: { '*': 'p1' } }, 1.01, []],
    ['nobody comes to any match', { 0.01: { '*': 'neither' } }, 1.01, []],
  ]

// Pairs whose order is unknown share the prizes of their places. Without a result of the final, 50
// and 25 percent become 37.5 each, shown as 38. If only one quarterfinal is known, six pairs split
// the last 25 percent and get about 4 each. With no winner at all, the fees go back after one day.
// With some results missing, the prizes are paid after seven days.
it.each(CUPS)(
  '%s: the whole prize pool is paid once, or every fee is refunded',
  async (_, results, paidOnDay, prizes, players = 16) => {
    await withEntrants(players)
    await seed()
    let paidOn: number | undefined
    // The days lie close to both sides of each deadline: the end of the final, one day after it
    // and seven days after it. The later days show that nothing is paid again.
    for (const day of [-0.1, 0.01, 0.5, 0.99, 1.01, 2, 6, 6.99, 7.01, 8, 30]) {
      await world.setNow(days(day))
      await reportAll(results[day] ?? {})
      const { ok, already } = await close()
      // A second payment would move `paidOn` to a later day and fail the comparison with
      // `paidOnDay` after the loop.
      if (ok && !already) paidOn = day
      // On the day of payment `paidOn` equals `day`, so `already` must still be absent. From the
      // next day on it must be true.
      expect(already ?? false, 'closed only once').toBe(paidOn !== undefined && paidOn < day)
    }
    expect(paidOn).toBe(paidOnDay)
    // Each fee of 2,500 less five percent adds 2,375 coins to the pool, which makes 38,000 for 16
    // players and 76,000 for 32.
    expect(await readPrizes(players * 2375)).toEqual(prizes)
    const refunds = await world.asOwner("select * from wallet_ledger where reason_code = 'TOURNAMENT_REFUND_COINS'")
    // Prizes and refunds exclude each other: either nobody gets a fee back, or the number of
    // refunds equals the number of players.
    expect(refunds).toHaveLength(prizes.length > 0 ? 0 : players)
    const unfinished = await world.asOwner(
      "select * from tournament_event_brackets where status not in ('completed', 'cancelled')",
    )
    expect(unfinished).toEqual([])
  },
)

it('refunds 2,000 players at a time, and accepts no results meanwhile', async () => {
  await withEntrants(8)
  await seed()
  // These entries are stored directly after the draw, without wallets being charged. Together with
  // the eight players they make 2,003 refunds, three more than one call handles.
  await world.asOwner(
    `with players as (
      insert into auth.users (email) select 'late' || n || '@example.com' from generate_series(1, 1995) n returning id)
    insert into tournament_entries (event_slug, phase_key, user_id, coins_paid) select $1, 'open', id, 2500 from players`,
    [slug],
  )
  await world.setNow(days(1.01))
  // More than a day has passed without a result, so this call cancels the cup and refunds the
  // first 2,000 entries. The next `close` continues with the other three.
  expect(await close()).toEqual({ ok: false, reason: 'still_refunding' })
  const [match] = await matchesOf('final')
  // Once refunds have begun, a result must not bring the cup back, or some players would get both
  // a refund and a prize.
  expect(await report(match, 'p1')).toEqual({ ok: false, reason: 'cancelled' })
  expect(await close()).toEqual({ ok: true, cancelled: true, refunded: 3 })
  expect(await close()).toEqual({ ok: true, already: true })
  const refunds = `select count(*)::int, count(distinct user_id)::int as players, sum(delta)::int as coins
    from wallet_ledger where reason_code = 'TOURNAMENT_REFUND_COINS'`
  // Equal counts of refunds and of distinct players show that nobody was refunded twice across the
  // two calls.
  expect(await world.asOwner(refunds)).toEqual([{ count: 2003, players: 2003, coins: 2003 * 2500 }])
})

it('tells operators which results are missing, and accepts repeated ones', async () => {
  const players = await withEntrants(8)
  await seed()
  const names = ({ waiting_for }: Row) =>
    (waiting_for as Row[]).map(({ phase, round, p1, p2 }) => [phase, round, p1, p2])
  // The first entrant is paired with the last one, the second with the last but one, and so on.
  // The first pair then meets the fourth, and the second meets the third. Rounds are counted from
  // 1 here, but from 0 in the matches.
  expect(names(await close())).toEqual([
    ['final', 1, 'Player0 and Player7', 'Player3 and Player4'],
    ['final', 1, 'Player1 and Player6', 'Player2 and Player5'],
  ])
  const [first, second, final] = await matchesOf('final')
  expect(await report(final, 'p1')).toEqual({ ok: false, reason: 'pairs_missing' })
  expect(await report(first, 'p3')).toEqual({ ok: false, reason: 'invalid_result' })
  expect(await report(first, 'p2', 'forfeited')).toEqual({ ok: true })
  // A repeated winner is accepted even though the status differs from "forfeited".
  expect(await report(first, 'p2')).toEqual({ ok: true, already: true })
  // A late message that the match is live neither reopens it nor changes its winner.
  expect(await report(first, 'p1', 'live')).toEqual({ ok: true, already: true })
  expect(await report(second, 'neither')).toEqual({ ok: true })
  expect(await report(second, 'neither')).toEqual({ ok: true, already: true })
  await world.setNow(days(0.01))
  expect(await close()).toEqual({ ok: true, pool: 19_000, players_paid: 8 })
  // The winners of the first match had nobody to play against in the final.
  expect(await world.call(players[3]!, 'get_my_cups_v1')).toMatchObject({ place: 1, has_won: true, prize_coins: 4750 })
  // This pair lost to the champions but takes second place, because the other semifinal sent
  // nobody to the final. Its 25 percent of 19,000 are 4,750 coins, or 2,375 for each partner.
  expect(await world.call(players[0]!, 'get_my_cups_v1')).toMatchObject({ place: 2, has_won: true, prize_coins: 2375 })
  // The two pairs that did not play share 15 and 10 percent. Each pair gets 2,375 coins, which is
  // 1,187.5 for each player, and this one gets the odd coin.
  expect(await world.call(players[1]!, 'get_my_cups_v1')).toMatchObject({ place: 3, has_won: null, prize_coins: 1188 })
})

it('corrects a mistyped result until a pair that advanced has played, or the prizes are paid', async () => {
  await withEntrants(16)
  await seed()
  // Captures matches, winners, bracket status and leaderboard values together, so that a
  // correction that leaves something behind in one of the tables is noticed. The fixed order makes
  // two snapshots comparable.
  const state = () =>
    world.asOwner(`
      select m.phase_key, round_index, match_index, m.status, winner_pair, p1_user_id, p2_user_id, b.status as bracket,
        l.rank, l.score, l.matches_played
      from tournament_event_matches m join tournament_event_brackets b using (event_slug, phase_key)
        left join tournament_event_leaderboards l
          on l.event_slug = m.event_slug and l.phase_key = m.phase_key and user_id = p1_user_id
      order by 1, 2, 3`)
  const cup = await matchesOf('cup')
  for (const match of cup.slice(1)) await report(match, 'p1')
  await report(cup[0], 'p2')
  const correct = await state()
  // Without an opponent, the winner of the next match advances to the final at once.
  for (const wrong of ['p1', 'neither']) {
    expect(await report(cup[0], wrong)).toEqual({ ok: true })
    // Without this check, a wrong result that was accepted but ignored would also pass the
    // comparison after the correction.
    expect(await state()).not.toEqual(correct)
    expect(await report(cup[0], 'p2')).toEqual({ ok: true })
    expect(await state()).toEqual(correct)
  }

  const [semifinal, otherSemifinal] = await matchesOf('final')
  expect(await report(semifinal, 'p1', 'live')).toEqual({ ok: true })
  // A match that has merely started does not block the correction. The pair on the first side of
  // the semifinal is exchanged while it is live.
  expect(await report(cup[0], 'p1'), 'while the next match is played').toEqual({ ok: true })
  for (const winner of ['p1', 'p2']) expect(await report(semifinal, winner)).toEqual({ ok: true })
  // The semifinal now has a winner, so changing who took part in it would make that result
  // meaningless.
  expect(await report(cup[0], 'p2')).toMatchObject({ ok: false, reason: 'match_already_decided', winner_pair: 'p1' })
  await report(otherSemifinal, 'p1')
  const [, , final, thirdPlace] = await matchesOf('final')
  // `semifinal` was read before the quarterfinal was corrected, so its first side is out of date.
  // The expected loser therefore comes from `cup[0]`, while the second side has not changed.
  expect([pairOf('p1', final), pairOf('p1', thirdPlace)]).toEqual([pairOf('p2', semifinal), pairOf('p1', cup[0])])
  for (const winner of ['p1', 'p2']) expect(await report(final, winner)).toEqual({ ok: true })
  await report(thirdPlace, 'p1')
  await world.setNow(days(0.01))
  expect(await close()).toMatchObject({ ok: true, players_paid: 8 })
  // The prizes are paid, so even the last match, which no later match depends on, can no longer be
  // corrected.
  expect(await report(final, 'p1')).toMatchObject({ ok: false, reason: 'match_already_decided', winner_pair: 'p2' })
})

it('ends the cup without the pairs whose accounts were deleted, and pays the others', async () => {
  await withEntrants(16)
  await seed()
  const cup = await matchesOf('cup')
  // The first quarterfinal keeps one pair, which advances without playing. The second keeps none,
  // so the first semifinal has a single pair and is forfeited as well.
  await deletePlayers(...pairOf('p1', cup[0]), ...pairOf('p1', cup[1]), ...pairOf('p2', cup[1]))
  for (const match of cup.slice(2)) expect(await report(match, 'p1')).toEqual({ ok: true })
  expect((await matchesOf('cup')).map(({ status }) => status)).toEqual([
    ...['forfeited', 'forfeited', 'completed', 'completed'],
  ])
  const openFinalMatches = await matchesOf('final')
  expect(openFinalMatches.map(({ status }) => status)).toEqual(['forfeited', 'scheduled', 'scheduled', 'scheduled'])
  // The match for third place is not reported in this test. The forfeited semifinal has no loser,
  // so the loser of this one is third without an opponent.
  expect(await report(openFinalMatches[1], 'p2')).toEqual({ ok: true })
  expect(await report(openFinalMatches[2], 'p2')).toEqual({ ok: true })
  const [champion, partner] = pairOf('p2', (await matchesOf('final'))[2])
  // The partner is deleted after the final was won but before it is paid, which is when a share
  // could get lost.
  await deletePlayers(partner)
  await world.setNow(days(0.01))
  // The prize pool includes the fees of all sixteen players, as pages have shown since the draw. The two pairs that lost
  // a quarterfinal share the fourth prize, and the champion gets the deleted partner's half.
  expect(await close()).toEqual({ ok: true, pool: 38_000, players_paid: 9 })
  expect(await readPrizes()).toEqual([50, 25, 15, 5, 5])
  expect(await world.call({ kind: 'player', id: String(champion) }, 'get_my_cups_v1')).toMatchObject({
    prize_coins: 19_000,
  })

  // Ranks follow the bracket: winners of the final, losers of the final, winners of the match for third place.
  const finalMatches = await matchesOf('final')
  const places = [[champion], pairOf('p1', finalMatches[2]), pairOf('p2', finalMatches[3])]
  const standings = await world.asOwner(
    "select user_id, rank from tournament_event_leaderboards where phase_key = 'final' order by score desc, user_id",
  )
  // Partners have equal scores and are ordered by id, so each expected pair is sorted before the
  // comparison.
  expect(standings.map((row) => row.user_id)).toEqual(places.flatMap((pair) => pair.toSorted()))
  expect(
    standings.map((row) => row.rank),
    'partners share their place',
  ).toEqual([1, 2, 2, 3, 3])
})

it('seeds eleven players, decides the cup, and pays four pairs', async () => {
  const players = await withEntrants(11)
  const strongest = players[6] as Player
  // A single win moves the seventh entrant to the top of the seeding, ahead of players who entered
  // earlier.
  await world.call(strongest, 'grant_match_reward_v1', 'qp-1-aaaaaaaa', 'quickplay', 'win', 'completed', 3)
  // Wins at 29, which is another card game, do not improve the seeding for a cup at 304. One of the two matches is
  // not stored.
  const { kestani29_open_match_v1: known } = await world.call(players[8]!, 'kestani29_open_match_v1', 'quick_match', 1)
  for (const id of [known, 'k29-00000000-0000-4000-8000-000000000000']) {
    const grantResult = await world.call(players[8]!, 'grant_match_reward_v1', id, 'quickplay', 'win', 'completed', 3)
    expect(grantResult).toMatchObject({ reason_code: 'GRANTED' })
  }
  const myCup = (player: Caller) => world.call(player, 'get_my_cups_v1')
  expect(await myCup(strongest)).toMatchObject({ event_slug: slug, is_refunded: false, phase_key: null })
  // Eleven players make five pairs and leave one player over. Five pairs need a bracket of eight
  // with three byes, so one cup round reduces them to four.
  expect(await seed()).toMatchObject({ ok: true, pairs: 5, cup_rounds: 1 })
  expect(await seed()).toMatchObject({ already: true })

  const cup = await matchesOf('cup')
  // The first three pairs have byes, so only the fourth and fifth pair play.
  expect(cup.map((match) => match.status)).toEqual(['bye', 'scheduled', 'bye', 'bye'])
  expect(cup[0]?.p1_user_id).toBe(strongest.id)
  const scores = await world.asOwner('select score from tournament_event_leaderboards where user_id = $1', [
    players[8]?.id,
  ])
  // The score is still 0 although both rewards were granted, so wins at 29 count neither with a
  // stored match nor without one.
  expect(scores).toContainEqual({ score: 0 })
  const pools = await world.sql({ kind: 'visitor' }, 'select distinct prize_pool::int from tournament_event_brackets')
  // A single distinct value means that the brackets of both phases show the same pool. The
  // eleventh fee is refunded and not part of it.
  expect(pools).toEqual([{ prize_pool: 23750 }])
  const playerNames = await world.sql({ kind: 'visitor' }, 'select auth_user_id from get_cup_names_v1($1)', [slug])
  // The names of players who are not in the cup are not needed. There may be thousands of them.
  const cupPlayers = players.slice(0, 10).map((player) => player.id)
  expect(playerNames.map((row) => row.auth_user_id).toSorted()).toEqual(cupPlayers.toSorted())
  // The first seed advances to the final phase without a match. The eleventh player has no partner and gets a refund.
  expect(await myCup(strongest)).toMatchObject({
    ...{ phase_key: 'final', round_index: 0, pairs: 4, match_status: 'scheduled', has_won: null, prize_coins: null },
  })
  expect(await myCup(players[10]!)).toMatchObject({ is_refunded: true, phase_key: null })
  // A player who advanced already has a place in this phase, which is why the answer differs from
  // the one to a player who never entered.
  expect(await enter(strongest, 'cup', 0)).toMatchObject({ reason_code: 'ALREADY_ENTERED' })

  const finalMatches = await matchesOf('final')
  expect(await report(cup[1], 'p1')).toEqual({ ok: true })
  // The final phase has no results yet, so settling must be refused.
  expect(await world.call(service, 'server_tournament_settle_v1', slug)).toMatchObject({ ok: false })
  // These rows were read before the last pair advanced, which does no harm because reports send
  // only ids. Their order matters, as the semifinals have to fill the final first.
  for (const match of finalMatches) expect(await report(match, 'p1')).toEqual({ ok: true })

  // Ten entries of 2,500 coins, less five percent, make 23,750 coins. The winning pair gets half of them.
  for (let n = 0; n < 2; n += 1) {
    // The second call answers with the same pool, but the eight ledger entries below show that it
    // pays nothing more.
    expect(await world.call(service, 'server_tournament_settle_v1', slug)).toMatchObject({ ok: true, pool: 23750 })
  }
  const prizes = await world.asOwner(`
    select delta::int as coins, user_id from wallet_ledger
    where reason_code = 'TOURNAMENT_PRIZE_COINS' order by delta desc, user_id`)
  // Half of 23,750 is 11,875, an odd number, so one partner gets 5,938 and the other 5,937. The
  // next pairs get 5,937 and 3,562 coins, both rounded down from a half, and the last pair gets
  // the remaining 2,376. In total that is exactly the pool.
  expect(prizes.map((prize) => prize.coins)).toEqual([5938, 5937, 2969, 2968, 1781, 1781, 1188, 1188])
  expect(prizes[0]?.user_id).toBe(strongest.id)
  expect(await myCup(strongest)).toMatchObject({ round_index: 1, match_index: 0, has_won: true, prize_coins: 5938 })
})
