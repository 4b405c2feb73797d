/*
 * Replaces the rows of one table repeatedly and checks that vacuuming between the rounds limits
 * its size.
 */
import { expect, it } from 'vitest'
import { openDatabase, owner } from './openDatabase'
import { createSpaceReclaimer } from './reclaimSpace'

it('keeps a table small whose rows are replaced all the time', async () => {
  const database = await openDatabase()
  // With the default threshold of 4 MB, vacuuming would begin only after the 1 MB limit below was
  // exceeded.
  const reuse = await createSpaceReclaimer(database, 256 * 1024)
  const churn = `with gone as (delete from realtime.changes)
    insert into realtime.changes (schema_name, table_name, kind) select 'public', repeat('x', 1000), 'UPDATE'
    from generate_series(1, 100)`
  // Writes 20 × 5 × 100 = 10,000 rows of about 1 kB.
  for (let round = 0; round < 20; round += 1) {
    for (let n = 0; n < 5; n += 1) await database.queryFirstRow(owner, churn, [])
    await reuse.vacuumAll()
  }
  const [size] = await database.queryFirstRow(owner, "select pg_relation_size('realtime.changes')", [])
  // Without vacuuming, the table would grow to several megabytes.
  expect(Number(size)).toBeLessThan(1024 * 1024)
  await database.close()
})
