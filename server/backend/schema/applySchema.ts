import { readdir, readFile } from 'node:fs/promises'
import { adoptEarlierDatabase } from './adoptEarlierDatabase'
import { type OwnerTransaction, readDropStatements } from './ownerTransaction'

export type SqlFile = { name: string; sql: string }
export type SchemaFiles = { migrations: SqlFile[]; procedures: SqlFile[] }

/** The first procedures, because triggers and policies in the other files use them. */
const COMMON_PROCEDURES = 'common.sql'

async function readSqlFiles(folder: string): Promise<SqlFile[]> {
  const url = new URL(`../${folder}/`, import.meta.url)
  const names = (await readdir(url)).filter((name) => name.endsWith('.sql')).sort()
  return Promise.all(names.map(async (name) => ({ name, sql: await readFile(new URL(name, url), 'utf8') })))
}

/** Returns the files in the order in which they are applied. */
export async function readSchemaFiles(): Promise<SchemaFiles> {
  const isCommon = ({ name }: SqlFile) => Number(name === COMMON_PROCEDURES)
  return {
    migrations: await readSqlFiles('migrations'),
    procedures: (await readSqlFiles('procedures')).sort((a, b) => isCommon(b) - isCommon(a)),
  }
}

/**
 * Applies new migrations and then all procedures, unless nothing has changed. Returns the names of the applied files.
 *
 * First, everything that the procedures created the last time is dropped. The database therefore contains exactly what
 * the files say, and a migration finds the same state in an old database as in a new one.
 */
export async function applySchema(tx: OwnerTransaction, { migrations, procedures }: SchemaFiles): Promise<string[]> {
  await tx.exec(`
    create schema if not exists internal;
    create table if not exists internal.migrations (name text primary key);
    create table if not exists internal.procedures (sql text not null, drop_statements text not null)`)
  await adoptEarlierDatabase(tx, procedures)
  const { rows: appliedMigrations } = await tx.query<{ name: string }>('select name from internal.migrations')
  const newMigrations = migrations.filter((file) => !appliedMigrations.some(({ name }) => name === file.name))
  const { rows: appliedProcedures } = await tx.query<{ sql: string; drop_statements: string }>(
    'select sql, drop_statements from internal.procedures',
  )
  const sql = procedures.map((file) => file.sql).join('\n')
  if (newMigrations.length === 0 && appliedProcedures[0]?.sql === sql) return []
  await tx.exec(LOCK_TABLES)

  await tx.exec(`${appliedProcedures[0]?.drop_statements ?? ''} truncate internal.procedures`)
  // Players' requests wait until the update is complete, and the database may be far away. All files are therefore sent
  // at once, without waiting for the result of each file.
  const record = ({ name }: SqlFile) => `insert into internal.migrations values ('${name}')`
  await Promise.all(newMigrations.map((file) => applyFile(tx, { ...file, sql: `${file.sql}\n;${record(file)}` })))
  const olderObjects = await readDropStatements(tx)
  // Functions may call functions of later files, so the database checks them only after all of them were created.
  await tx.exec('set local check_function_bodies = off')
  await Promise.all([...procedures, { name: 'procedures', sql: CHECK_FUNCTIONS }].map((file) => applyFile(tx, file)))
  const dropStatements = (await readDropStatements(tx)).filter((statement) => !olderObjects.includes(statement))
  await tx.query('insert into internal.procedures values ($1, $2)', [sql, dropStatements.join('\n')])
  return [...newMigrations, ...procedures].map(({ name }) => name)
}

async function applyFile(tx: OwnerTransaction, { name, sql }: SqlFile) {
  await tx.exec(sql).catch((cause: unknown) => {
    throw new Error(`${name}: ${cause instanceof Error ? cause.message : cause}`, { cause })
  })
}

/**
 * Locks all tables before the first change. Otherwise, the update and a player's request could wait for each other, and
 * the database would abort one of them. It looks for such deadlocks after a second, so an attempt to lock all tables ends
 * earlier. Between the attempts, all requests continue.
 */
const LOCK_TABLES = `
  do $$
  declare
    tables regclass[] := array(
      select oid from pg_class
      where relkind in ('r', 'p') and has_table_privilege(oid, 'update, delete, truncate') and (
        relnamespace in (to_regnamespace('public'), to_regnamespace('private'))
        or oid in (to_regclass('auth.users'), to_regclass('storage.objects'), to_regclass('realtime.messages')))
      order by relname <> 'users', oid);
    next_table regclass;
    ends_at timestamptz;
  begin
    for attempt in 1..60 loop
      begin
        ends_at := clock_timestamp() + interval '500 ms';
        foreach next_table in array tables loop
          perform set_config('lock_timeout',
            greatest(1, extract(epoch from ends_at - clock_timestamp()) * 1000)::integer || 'ms', true);
          execute format('lock table %s', next_table);
        end loop;
        perform set_config('lock_timeout', '10s', true);
        return;
      exception when lock_not_available or deadlock_detected then
        -- Some requests lock this table before the others, so the next attempt begins with it.
        tables := next_table || array_remove(tables, next_table);
      end;
      perform pg_sleep(1);
      if attempt % 10 = 0 then
        -- Autovacuum releases a table only after somebody has waited for a second. No other table is locked meanwhile.
        perform set_config('lock_timeout', '1500ms', true);
        begin
          execute format('lock table %s', next_table);
          raise lock_not_available;
        exception when lock_not_available or deadlock_detected then null;
        end;
      end if;
    end loop;
    raise exception 'The table % was in use for a minute, for example by a backup. Try again later.', next_table;
  end
  $$`

/** Finds functions that use missing tables, columns or functions. Errors begin with the name of the function. */
const CHECK_FUNCTIONS = `
  set local check_function_bodies = on;
  do $$
  declare
    checked record;
  begin
    for checked in
      select p.oid, l.lanname as language from pg_proc p join pg_language l on l.oid = p.prolang
      where p.pronamespace in ('public'::regnamespace, 'private'::regnamespace)
        -- Created in this transaction. An operator's own functions are not checked.
        and age(p.xmin) <= 0
    loop
      if checked.language = 'sql' then
        perform fmgr_sql_validator(checked.oid);
      elsif checked.language = 'plpgsql' then
        perform plpgsql_validator(checked.oid);
      end if;
    end loop;
  exception when others then
    raise exception '%: %', checked.oid::regprocedure, sqlerrm;
  end
  $$`
