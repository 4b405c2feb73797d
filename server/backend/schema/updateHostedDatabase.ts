// Brings the schema of a hosted database up to date: npm run migrate
import { setTimeout as sleep } from 'node:timers/promises'
import postgres from 'postgres'
import { exitWithReason, StartupError } from '../../startupError'
import { applySchema, readSchemaFiles } from './applySchema'

/**
 * The longest time for which an attempt waits for a lock, because players' requests wait meanwhile. It is shorter than
 * the second after which a database aborts requests that wait for each other.
 */
const LOCK_TIMEOUT_MS = 400
/**
 * The timeout of every tenth attempt. A database interrupts its own maintenance of a table only for somebody who has
 * waited for a second.
 */
const LONG_LOCK_TIMEOUT_MS = 1500
const MAX_ATTEMPTS = 60
const PAUSE_MS = 500
/** The error codes of a lock that was not available, and of requests that were waiting for each other. */
const LOCK_ERRORS = ['55P03', '40P01']

const isLockError = (error: unknown): boolean =>
  error instanceof Error && (('code' in error && LOCK_ERRORS.includes(String(error.code))) || isLockError(error.cause))

async function updateHostedDatabase(url: string) {
  const sql = postgres(url, { max: 1, onnotice: () => {} })
  const files = await readSchemaFiles()
  const update = (lockTimeoutMs: number) =>
    sql.begin(async (tx) => {
      await tx.unsafe(`set local lock_timeout = ${lockTimeoutMs}`)
      // If the command runs twice at the same time, the second one waits for the first.
      await tx`select pg_advisory_xact_lock(304)`
      return applySchema(
        {
          exec: (text) => tx.unsafe(text).simple(),
          query: async <Row>(text: string, values?: string[]) => ({
            rows: [...(await tx.unsafe(text, values))] as Row[],
          }),
        },
        files,
      )
    })
  try {
    for (let attempt = 1; ; attempt++) {
      try {
        return await update(attempt % 10 === 0 ? LONG_LOCK_TIMEOUT_MS : LOCK_TIMEOUT_MS)
      } catch (cause) {
        if (attempt === MAX_ATTEMPTS || !isLockError(cause)) throw cause
        await sleep(PAUSE_MS)
      }
    }
  } catch (cause) {
    // For example, the detail names an operator's view that uses a changed function.
    const detail = cause instanceof postgres.PostgresError && cause.detail ? `\n${cause.detail}` : ''
    throw new StartupError(`The database was not changed. ${cause instanceof Error ? cause.message : cause}${detail}`)
  } finally {
    await sql.end()
  }
}

const { DATABASE_URL } = process.env
if (!DATABASE_URL) {
  console.error('Set DATABASE_URL to the URL of the database, such as postgres://user:password@host:5432/postgres')
  process.exit(2)
}
const appliedFiles = await updateHostedDatabase(DATABASE_URL).catch(exitWithReason)
console.log(appliedFiles.length > 0 ? `Applied ${appliedFiles.join(', ')}.` : 'The database is up to date.')
