/*
 * Compares the prices, rewards and rules that the pages show with those of a real test database,
 * so that neither side can change alone. Simple tables are listed in `SHOWN_VALUES` and compared
 * row by row. Values that the database computes, such as levels, ratings and prize pools, are
 * tested by creating players and calling its functions. All tests share one database and leave
 * their rows in it, so each uses a player of its own.
 */
import { beforeAll, expect, it } from 'vitest'
import { openTestDatabase, type TestDatabase } from '../../server/backend/tests/testDatabase'
import { levelFromXp } from '../accounts/career/levels'
import { AD_PLACEMENTS, STORE_AD } from '../economy/catalogues/adPlacements'
import { COSMETICS_CATALOG } from '../economy/catalogues/cosmetics'
import { DAILY_MISSIONS } from '../economy/catalogues/dailyMissions'
import { DAILY_WHEEL_SLOTS } from '../economy/catalogues/dailyWheel'
import { DECK_CATALOG } from '../economy/catalogues/deckCatalogue'
import * as amounts from '../economy/catalogues/prices'
import { TABLE_TIERS } from '../economy/catalogues/tableTiers'
import { buildBattlePassTiers } from '../economy/progression/seasonPass'
import { quickPlayLoserReward, quickPlayWinnerReward } from '../lobby/tierPicker/quickPlayRewards'
import { SECONDS_TO_JOIN } from '../online/invites/inviteTime'
import { appInviteText } from '../shell/sharing/appInvites'
import { formatCount } from '../shell/texts/numberTexts'
import { FIRST_RATING, LADDER_RULES } from '../social/ranked/rankedDivisions'
import { EVENT_CALENDAR } from '../tournaments/calendar/eventCalendar'

/** Values shown to players, by the database table that contains the real prices and rewards. */
const SHOWN_VALUES: Readonly<Record<string, readonly (readonly unknown[])[]>> = {
  'private.card_back_prices': COSMETICS_CATALOG.filter(({ id }) => /^back_/.test(id)).map(({ id, unlockCost }) => [
    id,
    unlockCost,
  ]),
  'private.deck_prices': DECK_CATALOG.map(({ id, unlockCoins }) => [id, unlockCoins]),
  'private.match_prices': [
    [
      '',
      amounts.MATCH_COMPLETION_REWARD.coins + amounts.MATCH_WIN_BONUS.coins,
      amounts.MATCH_COMPLETION_REWARD.coins,
      0,
    ],
    ...TABLE_TIERS.map((tier) => [
      tier.id,
      quickPlayWinnerReward(tier),
      quickPlayLoserReward(tier),
      // The lowest table tier is free for everybody.
      tier.defaultOwned ? 0 : tier.unlockRequirement,
    ]),
  ],
  'private.ad_placements': [
    ...AD_PLACEMENTS.filter(({ status }) => status === 'live').map(({ id, reward, frequencyCap }) => [
      id,
      'coins' in reward && reward.coins,
      frequencyCap.maxPerDay,
      frequencyCap.cooldownMinutes,
    ]),
    ['store', STORE_AD.coins, STORE_AD.maxPerDay, STORE_AD.cooldownMinutes],
  ],
  'private.wheel_slots': DAILY_WHEEL_SLOTS.map(({ index, coins, xp, probability }) => [
    index,
    coins,
    xp,
    Math.round(probability * 100),
  ]),
  'private.daily_bonuses': amounts.DAILY_LOGIN_REWARDS.map((coins, day) => [day + 1, coins]),
  'private.prize_shares': amounts.PRIZE_SPLIT_PERCENT.map((percent, index) => [index + 1, percent]),
  // Players never see the daily bonus XP, so there is nothing to compare it with.
  "private.amounts where name <> 'daily_bonus_xp'": [
    ['starter_coins', amounts.ACCOUNT_STARTER.coins],
    ['starter_gems', amounts.ACCOUNT_STARTER.gems],
    ['starter_xp', amounts.ACCOUNT_STARTER.xp],
    ['first_steps_coins', amounts.STARTER_BUNDLE_COINS],
    ['first_steps_xp', amounts.STARTER_BUNDLE_XP],
    ['match_xp', amounts.MATCH_COMPLETION_REWARD.xp],
    ['match_win_xp', amounts.MATCH_WIN_BONUS.xp],
    ['referral_coins', amounts.REFERRAL_COINS],
    ['leaving_penalty_coins', amounts.ABANDON_PENALTY_COINS],
  ],
  "date_part('epoch', private.invite_lifetime())": [[SECONDS_TO_JOIN]],
}

let database: TestDatabase
beforeAll(async () => {
  database = await openTestDatabase()
  // Stops the clock on the day that the mission claims below contain.
  await database.setNow('2026-03-02T10:00:00Z')
})

/**
 * Turns rows into text, so the number 5 equals the string "5", and a database driver may return
 * either. Sorting makes the order of rows irrelevant, but the order of columns still counts.
 */
const sorted = (rows: readonly (readonly unknown[])[]) => rows.map((row) => row.join(' · ')).sort()

it.each(Object.entries(SHOWN_VALUES))('%s contains the values shown to players', async (table, shownValues) => {
  // The key is inserted as it stands after `from`, which is why it may also contain a condition or
  // a function call.
  const storedRows = await database.asOwner(`select * from ${table}`)
  // `Object.values` follows the order of the table's columns, so a new or moved column fails here
  // until `SHOWN_VALUES` has it in the same place.
  expect(sorted(storedRows.map(Object.values))).toEqual(sorted(shownValues))
})

it('the database accepts a spin result for every slot of the wheel', async () => {
  const { id } = await database.newPlayer('dina')
  // Adds the slot's number to the date, which gives each spin its own day. A single rejected slot
  // fails the whole statement.
  const spins = await database.asOwner(
    `insert into daily_spins
      select $1, date '2026-01-01' + slot, 1, slot, coins, xp, 1, coins, xp from private.wheel_slots returning 1`,
    [id],
  )
  expect(spins).toHaveLength(DAILY_WHEEL_SLOTS.length)
})

it('entry fees, dates and prizes of cups match the calendar', async () => {
  const storedRows = await database.asOwner('select * from tournament_events')
  // One row per phase of a cup. The dates become `Date` objects to equal the stored timestamps,
  // and a missing guaranteed pool becomes `null`, because `toEqual` distinguishes it from
  // `undefined`.
  const shownValues = EVENT_CALENDAR.flatMap(({ slug, phases, prizePoolGuaranteedCoins }) =>
    phases.map(({ key, startsAtIso, endsAtIso, entryCoins }) => ({
      event_slug: slug,
      phase_key: key,
      starts_at: new Date(startsAtIso),
      ends_at: new Date(endsAtIso),
      entry_coins: entryCoins,
      guaranteed_pool: prizePoolGuaranteedCoins ?? null,
    })),
  )
  // `arrayContaining` ignores the order but also tolerates extra stored rows; comparing the
  // lengths rules these out.
  expect(storedRows).toHaveLength(shownValues.length)
  expect(storedRows).toEqual(expect.arrayContaining(shownValues))

  const { id } = await database.newPlayer('ann')
  await database.asOwner(
    "insert into tournament_entries (event_slug, phase_key, user_id, coins_paid) values ('fathers-day', 'open', $1, 100)",
    [id],
  )
  const [pool] = await database.asOwner("select private.prize_pool('fathers-day') as coins")
  // The only entry paid 100 coins, so the pool in coins equals the percentage: 80 percent would be
  // 80 coins. Another entry for this cup in an earlier test would break this.
  expect(pool?.coins).toBe(amounts.PRIZE_POOL_PERCENT)
})

it('missions and season tiers grant the XP shown to players', async () => {
  // For a reward of another kind the expected value is `null`, so the database must not grant XP
  // for that tier.
  const xpOf = (reward: { kind: string; amount?: number }) => (reward.kind === 'xp' ? reward.amount : null)
  const shownValues = [
    ...DAILY_MISSIONS.map(({ id, reward }) => [`mission/2026-03-02/${id}`, reward.xp]),
    ...buildBattlePassTiers('s1').flatMap(({ tier, freeReward, premiumReward }) => [
      [`season/s1/free/${tier}`, xpOf(freeReward)],
      [`season/s1/premium/${tier}`, xpOf(premiumReward)],
    ]),
  ]
  const claims = shownValues.map(([claim]) => claim)
  // `with ordinality` numbers the claims, and sorting by that number returns them in the order
  // sent. The comparison below needs it, because it goes by position.
  const grantedCoins = await database.asOwner(
    'select claim, (private.progress_xp(claim)).xp from unnest($1::text[]) with ordinality as c (claim, place) order by place',
    [claims],
  )
  expect(grantedCoins.map(Object.values)).toEqual(shownValues)
})

it('closed testers receive the coins that their banner shows', async () => {
  const bob = await database.newPlayer('bob')
  await database.asOwner('insert into closed_testers (user_id) values ($1)', [bob.id])
  const testerGrant = await database.call(bob, 'claim_closed_test_grant_v1')
  expect(testerGrant.coins_granted).toBe(amounts.CLOSED_TEST_COINS)
})

it('the backend computes the same level and first rating as the pages show', async () => {
  const { id } = await database.newPlayer('cleo')
  // Sets the XP whether or not the new player already has a wallet.
  const give = 'insert into wallets (user_id, xp) values ($1, 1234) on conflict (user_id) do update set xp = 1234'
  await database.asOwner(give, [id])
  const card = await database.call({ kind: 'player', id }, 'get_public_profile_v1', id)
  expect(card.profile_level).toBe(levelFromXp(1234))
  const rate =
    'insert into ranked_ratings (season_id, user_id) values ((private.current_season()).id, $1) returning rating'
  // The insert names no rating, so the returned one is what the database fills in itself.
  expect(await database.asOwner(rate, [id])).toEqual([{ rating: FIRST_RATING }])
})

it.each([
  ['win', LADDER_RULES.pointsForWin],
  ['loss', LADDER_RULES.pointsForLoss],
])('a %s changes the rating by the points shown on the pages, up to the daily limit', async (outcome, points) => {
  const player = await database.newPlayer(outcome)
  // One match more than the daily limit. With a limit of 10 there are 11 matches, and the rating
  // may change by only 10 times the points.
  const ids = Array.from({ length: LADDER_RULES.matchesADay + 1 }, (_, index) => `match-${outcome}-${index}`)
  await database.asOwner(
    `insert into match_results (user_id, match_id, mode, outcome, match_type, hands_played, reason_code, coins, xp)
      select $1, unnest($2::text[]), 'quickplay', $3, 'quickplay', 8, 'GRANTED', 0, 0`,
    [player.id, ids, outcome],
  )
  // Awaits each call before the next, so the matches are counted one after the other.
  for (const id of ids) await database.call(player, 'record_player_stats_v1', id)
  const ladder = `
    select rating, extract(epoch from ends_at - starts_at) / 86400 as days
    from ranked_ratings join ranked_seasons on ranked_seasons.id = season_id where user_id = $1`
  const [place] = await database.asOwner(ladder, [player.id])
  expect(place?.rating).toBe(FIRST_RATING + LADDER_RULES.matchesADay * points)
  // Dividing the seconds by 86400 gives days. The driver may return this number as a string, hence
  // the conversion.
  expect(Number(place?.days)).toBe(LADDER_RULES.seasonDays)
})

it('an invitation shows the coins that both players receive', () => {
  // The leading space makes sure that the whole number matches: 500 would otherwise also be found
  // in 1500.
  expect(appInviteText('Ann', undefined, 'ABCDEFGH')).toContain(` ${formatCount(amounts.REFERRAL_COINS)} Velmora Coins`)
})
