import { logError } from './logError'
import { type Database, owner } from './openDatabase'

const PAUSE_MS = 1000
const VACUUM_THRESHOLD_BYTES = 4 * 1024 * 1024
const TABLES = `
  select json_agg(format('%I.%I', schemaname, tablename)) from pg_tables
  where schemaname not in ('pg_catalog', 'information_schema')`

/**
 * Reclaims the space of deleted and updated rows, which this database never does by itself: a player who keeps renaming
 * a profile would fill the disk. Checks one table at a time, to keep the delay for other queries short.
 */
export async function createSpaceReclaimer(database: Database, thresholdBytes = VACUUM_THRESHOLD_BYTES) {
  const [names] = await database.queryFirstRow(owner, TABLES, [])
  const tables: string[] = JSON.parse(names ?? '[]')
  let next = 0

  async function vacuumNext(): Promise<void> {
    const table = tables[next]
    next = (next + 1) % tables.length
    const [size] = await database.queryFirstRow(owner, 'select pg_table_size($1::regclass)', [table])
    if (Number(size) >= thresholdBytes) await database.vacuum(table)
  }

  return {
    async vacuumAll() {
      for (const _ of tables) await vacuumNext()
    },
    /** Returns a function that stops the checks. */
    start(): () => void {
      let isStopped = false
      const timer = setInterval(() => {
        vacuumNext().catch((cause: unknown) => {
          if (!isStopped) logError(cause, 'A table could not be cleared of former rows.')
        })
      }, PAUSE_MS).unref()
      return () => {
        isStopped = true
        clearInterval(timer)
      }
    },
  }
}
