import { openDatabase } from '../openDatabase'

export type Caller = { kind: 'visitor' } | { kind: 'player'; id: string } | { kind: 'service' }
export type Row = Record<string, unknown>

export type TestDatabase = {
  newPlayer(name: string): Promise<{ kind: 'player'; id: string }>
  /** Runs a statement with the caller's rights. */
  sql(caller: Caller, text: string, values?: unknown[]): Promise<Row[]>
  /** Returns the first row of a procedure's result, or the object if the procedure returns one. */
  call(caller: Caller, name: string, ...args: unknown[]): Promise<Row>
  asOwner(text: string, values?: unknown[]): Promise<Row[]>
  setNow(iso: string): Promise<void>
  /** Deletes all players and their data, which is much faster than opening another database. */
  empty(): Promise<void>
}

/** Opens a database in memory, for calls by signed-out visitors, players and services. */
export async function openTestDatabase(): Promise<TestDatabase> {
  const database = await openDatabase()

  const testDatabase: TestDatabase = {
    async newPlayer(name) {
      const [row] = await testDatabase.asOwner(
        `insert into auth.users (email, last_sign_in_at, raw_user_meta_data)
        values ($1 || '@example.com', app_now(), jsonb_build_object('chosen_name', initcap($1))) returning id`,
        [name],
      )
      return { kind: 'player', id: String(row?.id) }
    },
    sql: (caller, text, values) =>
      database.runAs(
        caller.kind === 'player'
          ? { role: 'authenticated', userId: caller.id }
          : { role: caller.kind === 'visitor' ? 'anon' : 'service_role' },
        async (tx) => (await tx.query<Row>(text, values)).rows,
      ),
    async call(caller, name, ...args) {
      const placeholders = args.map((_, index) => `$${index + 1}`).join(', ')
      const rows = await testDatabase.sql(caller, `select * from ${name}(${placeholders})`, args)
      const row = rows[0] ?? {}
      const only = row[name]
      return typeof only === 'object' && only !== null ? { ...only } : row
    },
    asOwner: (text, values) =>
      database.runAs({ role: 'owner' }, async (tx) => (await tx.query<Row>(text, values)).rows),
    async setNow(iso) {
      await testDatabase.asOwner(
        `select set_config('app.clock_offset_ms', (extract(epoch from $1::timestamptz - now()) * 1000)::text, false)`,
        [iso],
      )
    },
    async empty() {
      const clear = `
        truncate auth.users, public.clubs, public.rooms, public.tournament_event_brackets cascade;
        update public.ad_serve_config set kill_switch_global = false, kill_switch_per_placement = '{}', holdout_percent = 0`
      await database.runAs({ role: 'owner' }, (tx) => tx.exec(clear))
    },
  }
  return testDatabase
}
