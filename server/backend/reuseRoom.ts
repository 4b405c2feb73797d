import type { Database } from './openDatabase'

const PAUSE_MS = 1000
const MUCH_BYTES = 4 * 1024 * 1024
const TABLES = `
  select json_agg(format('%I.%I', schemaname, tablename)) from pg_tables
  where schemaname not in ('pg_catalog', 'information_schema')`

/**
 * Rows that are deleted or changed leave their room behind, and this database never sees to it by itself: one player who
 * renames a profile again and again would fill the disk. Looks at one table after another, so that nobody waits for it,
 * and clears the large ones.
 */
export async function createRoomReuse(database: Database, muchBytes = MUCH_BYTES) {
  const [names] = await database.answer({ role: 'owner' }, TABLES, [])
  const tables: string[] = JSON.parse(names ?? '[]')
  let next = 0

  async function lookAtNext(): Promise<void> {
    const table = tables[next]
    next = (next + 1) % tables.length
    const [size] = await database.answer({ role: 'owner' }, 'select pg_table_size($1::regclass)', [table])
    if (Number(size) >= muchBytes) await database.clear(table)
  }

  return {
    async lookAtAll() {
      for (const _ of tables) await lookAtNext()
    },
    /** Answers how to stop. */
    start(): () => void {
      let isStopped = false
      const timer = setInterval(() => {
        lookAtNext().catch((cause: unknown) => {
          if (!isStopped) console.error('A table could not be cleared of former rows.', cause)
        })
      }, PAUSE_MS).unref()
      return () => {
        isStopped = true
        clearInterval(timer)
      }
    },
  }
}
