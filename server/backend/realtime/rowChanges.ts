import { type Caller, type Database, owner } from '../openDatabase'
import { subscribeToQueue } from './rowQueue'

type Row = Record<string, unknown>
export type RowChange = {
  schema_name: string
  table_name: string
  kind: 'INSERT' | 'UPDATE' | 'DELETE'
  record: Row | null
  old_record: Row | null
  committed_at: string
}

/** A page's subscription to row changes, in the format of the client library. */
export type ChangeSubscription = { event: string; schema: string; table?: string; filter?: string }

/**
 * The columns that contain the ids of the users who may receive a table's changes. Changes of other published tables
 * are sent to all subscribers.
 */
const ownerColumns: Record<string, string[]> = {
  profiles: ['auth_user_id'],
  friend_requests: ['from_user_id', 'to_user_id'],
}

export function matchesSubscription(change: RowChange, subscription: ChangeSubscription, caller: Caller): boolean {
  const row = change.record ?? change.old_record ?? {}
  const owners = ownerColumns[change.table_name]?.map((column) => row[column])
  if (owners && !(caller.role === 'authenticated' && owners.includes(caller.userId))) return false
  if (subscription.event !== '*' && subscription.event.toUpperCase() !== change.kind) return false
  if (subscription.schema !== change.schema_name || (subscription.table ?? change.table_name) !== change.table_name)
    return false
  if (!subscription.filter) return true
  const [, column = '', value] = /^(\w+)=eq\.(.*)$/s.exec(subscription.filter) ?? []
  return String(row[column]) === value
}

export type Column = {
  name: string
  type: string
  /** The roles that may read this column. */
  readers: Caller['role'][]
  is_key: boolean
  /** Whether updates include the previous value. */
  is_kept: boolean
}

/** Returns the columns of a change that the caller may read. For a deleted row, only the key is sent. */
export function readableChange({ role }: Caller, { kind, record, old_record }: RowChange, columns: Column[]) {
  const readable = columns.filter(({ readers }) => readers.includes(role))
  const pickColumns = (row: Row | null, columns: Column[]) =>
    row && Object.fromEntries(columns.map(({ name }) => [name, row[name]]))
  const oldColumns = readable.filter(({ is_key, is_kept }) => is_key || (is_kept && kind !== 'DELETE'))
  return {
    columns: readable.map(({ name, type }) => ({ name, type })),
    record: pickColumns(record, readable),
    old_record: pickColumns(old_record, oldColumns),
  }
}

/** Calls `listener` with each change of a published table, after the transaction was committed. */
export async function subscribeToRowChanges(
  database: Database,
  listener: (change: RowChange, columns: Column[]) => void,
) {
  const [columnsJson] = await database.queryFirstRow(
    owner,
    `select json_object_agg(tablename, columns) from (
      select p.tablename, json_agg(json_build_object(
        'name', a.attname,
        'type', t.typname,
        'readers', (select coalesce(json_agg(role), '[]') from unnest(array['anon', 'authenticated', 'service_role']) role
          where has_column_privilege(role, c.oid, a.attnum, 'select')),
        'is_key', exists (select from pg_index i where i.indrelid = c.oid and i.indisprimary and a.attnum = any (i.indkey)),
        'is_kept', c.relreplident = 'f') order by a.attnum) as columns
      from pg_publication_tables p
      join pg_class c on c.oid = format('%I.%I', p.schemaname, p.tablename)::regclass
      join pg_attribute a on a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped
      join pg_type t on t.oid = a.atttypid
      where p.pubname = 'supabase_realtime' group by 1) columns`,
    [],
  )
  const columns: Record<string, Column[]> = JSON.parse(columnsJson ?? '{}') ?? {}

  await subscribeToQueue<RowChange>(database, 'realtime.changes', 'row_changes', (change) =>
    listener(change, columns[change.table_name] ?? []),
  )
}
