/*
 * Asks the database which tables, views and functions its public schema has, so that names from a
 * request can be looked up before they become part of a statement. Each query answers with one
 * JSON text, which is turned into a map by name: to columns for tables, to a list of overloads for
 * functions. The result is a snapshot, so whatever is created later needs another read.
 */
import { type Database, owner } from '../openDatabase'

export type Procedure = {
  name: string
  argumentNames: string[]
  /**
   * PostgreSQL wants inputs with defaults last, so the first `requiredCount` names are the
   * required ones.
   */
  requiredCount: number
  /** The roles that may call the procedure. */
  roles: string[]
  returns: 'rows' | 'values' | 'row' | 'value' | 'nothing'
}

export type Catalogue = {
  /** The columns of each table that pages can access. */
  tables: Map<string, Set<string>>
  procedures: Map<string, Procedure[]>
}

/**
 * Rights are not looked up here: the database itself refuses a caller who has none.
 */
const tablesQuery = `
  select json_object_agg(name, columns) from (
    select c.relname as name, json_agg(a.attname) as columns
    from pg_class c join pg_attribute a on a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped
    where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'v')
    group by 1) t`

/**
 * `proargnames` also holds output columns, so the slice keeps only the inputs: `returns table (id
 * integer)` without inputs yields `[]`.
 */
const proceduresQuery = `
  select json_agg(json_build_object(
    'name', p.proname,
    'argumentNames', coalesce(to_json((p.proargnames)[1:p.pronargs]), '[]'),
    'requiredCount', p.pronargs - p.pronargdefaults,
    'roles', (select coalesce(json_agg(r), '[]') from unnest(array['anon', 'authenticated', 'service_role']) r
      where has_function_privilege(r, p.oid, 'execute')),
    'returns', case
      when p.prorettype = 'void'::regtype then 'nothing'
      when t.typtype = 'c' or p.proargmodes && array['t', 'o']::"char"[] then case when p.proretset then 'rows' else 'row' end
      else case when p.proretset then 'values' else 'value' end end))
  from pg_proc p join pg_type t on t.oid = p.prorettype
  where p.pronamespace = 'public'::regnamespace and p.prokind = 'f' and p.prorettype <> 'trigger'::regtype`

/** Reads the tables and procedures that pages can access. No other name from a request is ever used in a statement. */
export async function readCatalogue(database: Database): Promise<Catalogue> {
  const [tables] = await database.queryFirstRow(owner, tablesQuery, [])
  const [procedures] = await database.queryFirstRow(owner, proceduresQuery, [])
  const columnsOf: Record<string, string[]> = JSON.parse(tables ?? '{}')
  const allProcedures: Procedure[] = JSON.parse(procedures ?? '[]')
  return {
    tables: new Map(Object.entries(columnsOf).map(([name, columns]) => [name, new Set(columns)])),
    procedures: groupByName(allProcedures),
  }
}

/**
 * Overloads share a name, so none may replace another.
 */
function groupByName(procedures: Procedure[]) {
  const groups = new Map<string, Procedure[]>()
  for (const procedure of procedures) groups.set(procedure.name, [...(groups.get(procedure.name) ?? []), procedure])
  return groups
}

/**
 * Doubles inner quotes: `a"b` becomes `"a""b"`.
 */
export const quoteIdentifier = (name: string) => `"${name.replaceAll('"', '""')}"`
