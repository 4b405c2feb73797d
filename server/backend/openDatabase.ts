import { createHash } from 'node:crypto'
import { existsSync, readFileSync } from 'node:fs'
import { mkdir, readdir, readFile, rename, rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { fileURLToPath } from 'node:url'
import { Mutex, PGlite, protocol, type Transaction, types } from '@electric-sql/pglite'
import { pg_trgm } from '@electric-sql/pglite/contrib/pg_trgm'
import { lockFile } from '../lockFile.mjs'
import { damagedDatabaseError, ensureUsable, StartupError } from '../startupError'
import { applySchema, readSchemaFiles, type SchemaFiles } from './schema/applySchema'

const { serialize } = protocol

/** The owner of the database, for the server's own queries. */
export const owner = { role: 'owner' } as const

export type Caller =
  | { role: 'anon' }
  | { role: 'authenticated'; userId: string; sessionId?: string }
  | { role: 'service_role' }
  | typeof owner

export type Database = {
  /** Runs `work` in a transaction with the rights of the caller. An error rolls the transaction back. */
  runAs<Result>(caller: Caller, work: (tx: Transaction) => Promise<Result>): Promise<Result>
  /**
   * Runs one statement with the rights of the caller, and returns the columns of its first row as text. All requests of
   * players use this function, because it needs a single round trip.
   */
  queryFirstRow(caller: Caller, sql: string, values: (string | null)[]): Promise<(string | null)[]>
  onNotice(channel: string, listener: () => void): Promise<void>
  /** Vacuums a table, so that new rows reuse the space of deleted ones. */
  vacuum(table: string): Promise<void>
  close(): Promise<void>
}

const backendDir = fileURLToPath(new URL('.', import.meta.url))
const cacheDir = fileURLToPath(new URL('../../.cache/', import.meta.url))
const databasePackage = new URL('../../node_modules/@electric-sql/pglite/package.json', import.meta.url)

/**
 * Returns the setting for the size of the database's memory. The database fills all of it before the first query, so
 * tests use less than the default of 128 MB.
 */
function databaseMemoryParams() {
  const { DATABASE_MEMORY } = process.env
  return DATABASE_MEMORY ? ['-c', `shared_buffers=${DATABASE_MEMORY}`] : []
}

/** Hosted backends cancel statements of these callers after this time. */
const STATEMENT_TIMEOUTS_MS: Partial<Record<Caller['role'], number>> = { anon: 3000, authenticated: 8000 }

const SYNC = serialize.sync()
const CANCEL_STATEMENT = Buffer.concat([
  serialize.parse({
    text: `do $$ begin
      raise exception 'canceling statement due to statement timeout' using errcode = 'query_canceled';
    end $$`,
  }),
  serialize.bind(),
  serialize.execute(),
])

/** The extensions that the schema uses. */
export const extensions = { pg_trgm }
const parsers = { [types.INT8]: Number, [types.NUMERIC]: Number }
const SET_CALLER_SQL = `select set_config('role', $1, true), set_config('request.jwt.claims', $2, true)`

function callerSettings(caller: Caller): [string, string] {
  if (caller.role === 'owner') return ['none', '']
  const userId = caller.role === 'authenticated' ? caller.userId : undefined
  return [caller.role, JSON.stringify({ role: caller.role, sub: userId })]
}

/** Opens the database in a data folder, or a new one in memory, and brings its schema up to date. */
export async function openDatabase(
  options: {
    dataDir?: string
    clockOffsetMs?: number
    /** The hosts that may serve players' photos. Without a list, every host is allowed. */
    photoHosts?: string[]
    statementTimeoutsMs?: typeof STATEMENT_TIMEOUTS_MS
  } = {},
): Promise<Database> {
  // The marker file exists while the database is being created. If the process is killed meanwhile, the next start
  // deletes the incomplete database and creates a new one.
  const markerPath = options.dataDir && `${options.dataDir}.unfinished`
  if (options.dataDir) await mkdir(options.dataDir, { recursive: true, mode: 0o700 })
  if (options.dataDir && markerPath && existsSync(markerPath)) await emptyFolder(options.dataDir)
  const isNew = !options.dataDir || !existsSync(join(options.dataDir, 'PG_VERSION'))
  // A new database would overwrite the tables of a damaged one.
  if (options.dataDir && isNew && existsSync(join(options.dataDir, 'base'))) throw damagedDatabaseError()
  if (markerPath && isNew) await writeFile(markerPath, '')
  const pg = await PGlite.create({
    dataDir: options.dataDir,
    extensions,
    parsers,
    startParams: [...PGlite.defaultStartParams, ...databaseMemoryParams()],
    loadDataDir: isNew ? await emptyDatabaseImage() : undefined,
  }).catch((cause: unknown) => {
    if (cause instanceof RangeError) throw new StartupError('The machine has too little free memory for the database.')
    // The database does not tell why it cannot use its files.
    if (options.dataDir) ensureUsable(options.dataDir, 'change files')
    throw isNew ? cause : damagedDatabaseError()
  })
  if (markerPath) await rm(markerPath, { force: true })
  await updateSchema(pg, await localSchemaFiles())
  await pg.query(`select set_config('app.clock_offset_ms', $1, false), set_config('app.photo_hosts', $2, false)`, [
    String(options.clockOffsetMs ?? 0),
    options.photoHosts?.join(' ') ?? '',
  ])

  const { statementTimeoutsMs = STATEMENT_TIMEOUTS_MS } = options
  const mutex = new Mutex()
  const statements = preparedStatements()
  const callerMessages = createCallerMessageCache()
  await pg.execProtocol(Buffer.concat([serialize.parse({ name: 'caller', text: SET_CALLER_SQL }), serialize.sync()]))

  return {
    runAs: (caller, work) =>
      mutex.runExclusive(() =>
        pg.transaction(async (tx) => {
          await tx.query(SET_CALLER_SQL, callerSettings(caller))
          return work(tx)
        }),
      ),
    queryFirstRow: (caller, sql, values) =>
      mutex.runExclusive(async () => {
        const statement = statements.find(sql)
        const protocolMessages = Buffer.concat([
          callerMessages(caller),
          ...(statement.isReady ? [] : [serialize.close({ type: 'S', name: statement.name })]),
          ...(statement.isReady ? [] : [serialize.parse({ name: statement.name, text: sql })]),
          values.length > 0 ? run(statement.name, values) : statement.plainRun,
        ])
        const isTooSlow = startStopwatch(statementTimeoutsMs[caller.role])
        try {
          const { messages } = await pg.execProtocol(protocolMessages, { syncToFs: false })
          statement.isReady = true
          if (isTooSlow()) await pg.execProtocol(CANCEL_STATEMENT, { syncToFs: false })
          const rows = messages.filter((message) => message instanceof protocol.messages.DataRowMessage)
          return rows[1]?.fields ?? []
        } finally {
          // All messages up to `sync` form one transaction.
          await pg.execProtocol(SYNC)
        }
      }),
    onNotice: async (channel, listener) => {
      await pg.listen(channel, listener)
    },
    vacuum: (table) =>
      mutex.runExclusive(async () => {
        await pg.exec(`vacuum ${table}`)
      }),
    close: () => mutex.runExclusive(() => pg.close()),
  }
}

/** Deletes the content of a folder. The folder itself may be a mount point, which cannot be deleted. */
async function emptyFolder(folder: string) {
  for (const name of await readdir(folder)) await rm(join(folder, name), { recursive: true, force: true })
}

/**
 * Returns a function that tells whether a statement has taken too long. The local database cannot interrupt a running
 * statement, so a slow one is cancelled afterwards, before its transaction is committed. The processor time must exceed
 * the limit, too, because a busy machine can delay fast statements.
 */
function startStopwatch(timeoutMs = Number.POSITIVE_INFINITY): () => boolean {
  const startedAt = performance.now()
  const usageBefore = process.cpuUsage()
  return () => {
    if (performance.now() - startedAt < timeoutMs) return false
    const { user, system } = process.cpuUsage(usageBefore)
    return (user + system) / 1000 > timeoutMs
  }
}

const run = (statement: string, values: (string | null)[]) =>
  Buffer.concat([serialize.bind({ statement, values }), serialize.execute()])

/**
 * Caches the messages that give a transaction the rights of a caller, since most requests come from the same players.
 */
function createCallerMessageCache() {
  const messagesByCaller = new Map<string, Buffer>()
  return (caller: Caller) => {
    const key = caller.role === 'authenticated' ? caller.userId : caller.role
    const bytes = messagesByCaller.get(key) ?? run('caller', callerSettings(caller))
    if (messagesByCaller.size >= 2000) messagesByCaller.clear()
    messagesByCaller.set(key, bytes)
    return bytes
  }
}

/** Caches the newest 300 prepared statements. */
function preparedStatements() {
  const limit = 300
  const bySql = new Map<string, { name: string; isReady: boolean; plainRun: Buffer }>()
  return {
    find(sql: string) {
      const cachedStatement = bySql.get(sql)
      if (cachedStatement) return cachedStatement
      let name = `s${bySql.size}`
      const [oldest] = bySql
      if (oldest && bySql.size >= limit) {
        name = oldest[1].name
        bySql.delete(oldest[0])
      }
      const statement = { name, isReady: false, plainRun: run(name, []) }
      bySql.set(sql, statement)
      return statement
    },
  }
}

/** Brings the schema up to date, and has the changes of its published tables recorded. */
async function updateSchema(pg: PGlite, files: SchemaFiles) {
  await pg.transaction(async (tx) => {
    const appliedFiles = await applySchema(tx, files)
    if (appliedFiles.length > 0) await tx.exec('select realtime.watch_published_tables()')
  })
}

/**
 * SQL files that create what hosted platforms have already. Only the local backend applies them. Like a migration, each
 * file is applied once, so add a new file instead of changing an old one.
 */
const PLATFORM_FILES = ['platform.sql', 'platformFileMetadata.sql', 'platformMessages.sql']

async function localSchemaFiles(): Promise<SchemaFiles> {
  const platform = await Promise.all(
    PLATFORM_FILES.map(async (name) => ({ name, sql: await readFile(join(backendDir, name), 'utf8') })),
  )
  const { migrations, procedures } = await readSchemaFiles()
  return { migrations: [...platform, ...migrations], procedures }
}

/**
 * Returns an empty database with the current schema. Creating one takes seconds, so it is cached until the schema changes.
 */
export async function emptyDatabaseImage(): Promise<Blob> {
  const files = await localSchemaFiles()
  // The hash includes the version of the database package, because another version may be unable to read the file.
  const hash = createHash('sha256').update(await readFile(databasePackage, 'utf8'))
  for (const { name, sql } of [...files.migrations, ...files.procedures])
    hash.update(name).update('\0').update(sql).update('\0')
  const path = join(cacheDir, `database-${hash.digest('hex').slice(0, 16)}.tar`)
  await mkdir(cacheDir, { recursive: true })
  // Several processes may need the file at the same time. One of them creates it, and the others wait.
  while (!existsSync(path)) {
    const unlock = await lockFile(join(cacheDir, 'database.lock'))
    if (!unlock) await sleep(50)
    else if (existsSync(path)) unlock()
    else await createImage(path, files).finally(unlock)
  }
  // Node's own `Blob` would copy the data twice, which takes as long as the rest of opening a database.
  return Object.assign(new Blob(), { arrayBuffer: async () => readFileSync(path).buffer })
}

async function createImage(path: string, files: SchemaFiles): Promise<void> {
  const pg = await PGlite.create({ extensions })
  await updateSchema(pg, files)
  // Without a checkpoint, every copy would replay the whole log when it is opened.
  await pg.exec('checkpoint')
  const image = await pg.dumpDataDir('none')
  await pg.close()
  // Deletes the files of other versions.
  for (const oldEntry of await readdir(cacheDir))
    if (/^database-.*\.tar$/.test(oldEntry)) await rm(join(cacheDir, oldEntry), { force: true })
  // Other processes may look for the file at any time, so it gets its name only when it is complete.
  const temporaryPath = `${path}.${process.pid}`
  await writeFile(temporaryPath, Buffer.from(await image.arrayBuffer()))
  await rename(temporaryPath, path)
}

/**
 * Adds example players, clubs and matches to a new installation, once. An installation that started without them never
 * gets them, because they would mix with its real players.
 */
export async function addExampleData(database: Database, skipExamples = false) {
  const name = 'seeds/development.sql'
  const sql = await readFile(join(backendDir, name), 'utf8')
  await database.runAs(owner, async (tx) => {
    const { rows } = await tx.query(
      'insert into internal.migrations values ($1) on conflict do nothing returning name',
      [name],
    )
    if (rows.length > 0 && !skipExamples) await tx.exec(sql)
  })
}
