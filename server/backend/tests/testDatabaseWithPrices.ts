import { openTestDatabase, type TestDatabase } from './testDatabase'

/** The prices and rewards that the tests expect, by table and column. */
const SAMPLE: readonly [table: string, key: string, column: string, rows: Readonly<Record<string, number>>][] = [
  [
    'amounts',
    'name',
    'amount',
    {
      starter_coins: 3000,
      starter_gems: 50,
      starter_xp: 100,
      first_steps_coins: 1000,
      first_steps_xp: 500,
      referral_coins: 2000,
      leaving_penalty_coins: 1500,
      match_xp: 50,
      match_win_xp: 100,
      daily_bonus_xp: 50,
    },
  ],
  ['daily_bonuses', 'streak_day', 'coins', { 1: 500, 2: 750, 3: 1000, 4: 1250, 5: 1500, 6: 2000, 7: 3000 }],
  ['match_prices', 'tier', 'coins_win', { '': 150, classic_felt: 200, royal_green: 500, sapphire_table: 5000 }],
  ['match_prices', 'tier', 'coins_other', { '': 50, classic_felt: 80, royal_green: 150, sapphire_table: 1050 }],
  ['card_back_prices', 'back_id', 'price', { back_crimson_lacquer: 1500, back_kolam: 3500, back_night: 8000 }],
  ['deck_prices', 'deck_id', 'price', { caravan_bronze: 4500, jade_pavilion: 2000 }],
]

/** Opens a test database with fixed prices, so that tests do not depend on the real ones. */
export async function openTestDatabaseWithPrices(): Promise<TestDatabase> {
  const testDatabase = await openTestDatabase()
  for (const [table, key, column, rows] of SAMPLE)
    for (const [name, amount] of Object.entries(rows))
      await testDatabase.asOwner(`update private.${table} set ${column} = $2 where ${key}::text = $1`, [name, amount])
  return testDatabase
}
