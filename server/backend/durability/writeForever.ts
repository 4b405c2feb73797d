// Started by the test beside it, which kills it in the middle of its work.
import { writeSync } from 'node:fs'
import { openDatabase } from '../openDatabase'

const [dataDir, session] = process.argv.slice(2)
const database = await openDatabase({ dataDir })
const owner = { role: 'owner' } as const
const [player = ''] = await database.answer(owner, 'insert into auth.users (email) values ($1) returning id', [
  `${session}@example.com`,
])
for (let n = 1; ; n += 1) {
  await database.answer(owner, `select private.move_money($1, 'coins', 1, 'TEST_ONLY', $2, 'test')`, [
    player,
    String(n),
  ])
  // Printed only once the database has answered. Fails, and so ends this, when the test has gone: between answers there is
  // no moment in which a stream could tell.
  writeSync(1, `${n}\n`)
}
