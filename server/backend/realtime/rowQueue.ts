import { logError } from '../logError'
import { type Database, owner } from '../openDatabase'

/**
 * Calls `listener` with each row that is added to a table, in order and after the transaction was committed. The rows are
 * deleted. The database sends `notice` when there are new ones.
 */
export async function subscribeToQueue<Row>(
  database: Database,
  table: 'realtime.changes' | 'realtime.messages',
  notice: string,
  listener: (row: Row) => void,
) {
  async function deliver() {
    const [text] = await database.queryFirstRow(
      owner,
      `with new_rows as (delete from ${table} returning *) select json_agg(new_rows order by id) from new_rows`,
      [],
    )
    const rows: Row[] = JSON.parse(text ?? '[]')
    for (const row of rows) listener(row)
  }

  await deliver()
  await database.onNotice(notice, () => {
    deliver().catch((cause: unknown) => logError(cause, `Rows of ${table} were not delivered.`))
  })
}
