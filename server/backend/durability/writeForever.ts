// The test in this folder runs this script as a child process and kills it during a write.
import { writeSync } from 'node:fs'
import { openDatabase, owner } from '../openDatabase'

const [dataDir, session] = process.argv.slice(2)
const database = await openDatabase({ dataDir })
const [player = ''] = await database.queryFirstRow(owner, 'insert into auth.users (email) values ($1) returning id', [
  `${session}@example.com`,
])
for (let writeNumber = 1; ; writeNumber += 1) {
  await database.queryFirstRow(owner, `select private.move_money($1, 'coins', 1, 'TEST_ONLY', $2, 'test')`, [
    player,
    String(writeNumber),
  ])
  // Reports each write after the database has confirmed it. `writeSync` throws once the test has exited, which ends
  // this process.
  writeSync(1, `${writeNumber}\n`)
}
