import { type Database, owner } from '../openDatabase'

export type Column = { name: string; type: string; extras: string }
export type Table = {
  /** All names include their schema. */
  name: string
  /** True for tables that the hosted backend creates. Only the additions of the migrations are printed for them. */
  isPlatforms: boolean
  columns: Column[]
  /** `column` is set if the constraint applies to a single column. */
  constraints: { text: string; column: string | null }[]
  indexes: string[]
  policies: { name: string; text: string }[]
  triggers: { name: string; text: string }[]
  grants: { rights: string; columns: string | null; roles: string }[]
  hasRowSecurity: boolean
  isPublished: boolean
  /** The rows that the migrations insert, for tables that only migrations fill. */
  rows: string[]
}
export type Routine = {
  name: string
  inputs: string
  result: string
  manner: string
  body: string
  roles: string
}
export type Schema = { tables: Table[]; routines: Routine[] }

const TABLES = `
  select n.nspname || '.' || c.relname as name, n.nspname in ('auth', 'storage') as "isPlatforms",
    c.relrowsecurity as "hasRowSecurity",
    exists (select from pg_publication_tables p where p.schemaname = n.nspname and p.tablename = c.relname)
      as "isPublished",
    (select coalesce(json_agg(json_build_object('name', a.attname, 'type', format_type(a.atttypid, a.atttypmod),
      'extras', concat_ws(' ',
        case when a.attidentity <> '' then 'generated always as identity' end,
        case when a.attnotnull and a.attidentity = '' and not exists (select from pg_constraint k
          where k.conrelid = c.oid and k.contype = 'p' and a.attnum = any (k.conkey)) then 'not null' end,
        case when a.attgenerated <> '' then 'generated always as (' || pg_get_expr(d.adbin, d.adrelid, true) || ') stored'
          else 'default ' || pg_get_expr(d.adbin, d.adrelid, true) end))
      order by a.attnum), '[]')
      from pg_attribute a left join pg_attrdef d on d.adrelid = c.oid and d.adnum = a.attnum
      where a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped) as columns,
    (select coalesce(json_agg(json_build_object('text', pg_get_constraintdef(k.oid, true),
      'column', case when cardinality(k.conkey) = 1 then (select attname from pg_attribute
        where attrelid = c.oid and attnum = k.conkey[1]) end)
      order by array_position(array['p', 'f', 'u', 'c'], k.contype::text), k.conkey, k.conname), '[]')
      from pg_constraint k where k.conrelid = c.oid and k.contype in ('p', 'f', 'u', 'c')) as constraints,
    (select coalesce(json_agg(pg_get_indexdef(i.indexrelid) order by i.indexrelid), '[]') from pg_index i
      where i.indrelid = c.oid and not exists (select from pg_constraint k where k.conindid = i.indexrelid))
      as indexes,
    (select coalesce(json_agg(json_build_object('name', p.polname, 'text', concat_ws(' ',
      'for', case p.polcmd when 'r' then 'select' when 'a' then 'insert' when 'w' then 'update' when 'd' then 'delete'
        else 'all' end,
      'to ' || (select string_agg(rolname, ', ' order by rolname) from pg_roles where oid = any (p.polroles)),
      'using (' || pg_get_expr(p.polqual, c.oid, true) || ')',
      'with check (' || pg_get_expr(p.polwithcheck, c.oid, true) || ')')) order by p.oid), '[]')
      from pg_policy p where p.polrelid = c.oid) as policies,
    (select coalesce(json_agg(json_build_object('name', t.tgname, 'text', pg_get_triggerdef(t.oid, true))
      order by t.oid), '[]')
      from pg_trigger t join pg_proc f on f.oid = t.tgfoid
      where t.tgrelid = c.oid and not t.tgisinternal and f.pronamespace <> 'realtime'::regnamespace) as triggers,
    (select coalesce(json_agg(g order by g.columns nulls first, g.rights), '[]') from (
      select rights, columns, string_agg(role, ', ' order by role) as roles from (
        select role, columns, string_agg(right_name, ', ' order by right_name) as rights from (
          select coalesce(r.rolname, 'public') as role, lower(g.privilege_type) as right_name, null::text as columns
          from aclexplode(c.relacl) g left join pg_roles r on r.oid = g.grantee
          union all
          select coalesce(r.rolname, 'public'), lower(g.privilege_type), string_agg(a.attname, ', ' order by a.attnum)
          from pg_attribute a, aclexplode(a.attacl) g left join pg_roles r on r.oid = g.grantee
          where a.attrelid = c.oid group by 1, 2) each_right
        where role not in ('postgres', 'service_role') group by role, columns) each_role
      group by rights, columns) g) as grants
  from pg_class c join pg_namespace n on n.oid = c.relnamespace
  where c.relkind = 'r' and (n.nspname in ('public', 'private') or n.nspname in ('auth', 'storage') and (
    exists (select from pg_policy where polrelid = c.oid)
    or exists (select from pg_trigger where tgrelid = c.oid and not tgisinternal)))
  order by c.oid`

const ROUTINES = `
  select n.nspname || '.' || p.proname as name, pg_get_function_arguments(p.oid) as inputs,
    pg_get_function_result(p.oid) as result, p.prosrc as body,
    concat_ws(' ', 'language ' || l.lanname,
      case p.provolatile when 'i' then 'immutable' when 's' then 'stable' end,
      case when p.proisstrict then 'strict' end, case when p.prosecdef then 'security definer' end,
      (select string_agg('set ' || regexp_replace(replace(setting, '""', ''''''), '=', ' = '), ' ')
        from unnest(p.proconfig) setting)) as manner,
    coalesce((select string_agg(coalesce(r.rolname, 'public'), ', ' order by r.rolname)
      from aclexplode(p.proacl) g left join pg_roles r on r.oid = g.grantee
      where r.rolname is distinct from 'postgres'), '') as roles
  from pg_proc p join pg_namespace n on n.oid = p.pronamespace join pg_language l on l.oid = p.prolang
  where n.nspname in ('public', 'private')
  order by p.oid`

/** Reads tables, policies and functions from the database, in the order of their creation. */
export function readSchema(database: Database): Promise<Schema> {
  return database.runAs(owner, async (tx) => {
    const { rows: tableRows } = await tx.query<Omit<Table, 'rows'>>(TABLES)
    const tables: Table[] = []
    for (const table of tableRows) {
      const isFilled = table.name.startsWith('private.') || table.name === 'public.tournament_events'
      const { rows } = isFilled
        ? await tx.query<unknown[]>(`select * from ${table.name} order by 1`, [], { rowMode: 'array' })
        : { rows: [] }
      tables.push({ ...table, rows: rows.map((row) => `(${row.map(literal).join(', ')})`) })
    }
    return { tables, routines: (await tx.query<Routine>(ROUTINES)).rows }
  })
}

function literal(value: unknown): string {
  if (value instanceof Date) return `'${value.toISOString()}'`
  return typeof value === 'string' ? `'${value}'` : String(value)
}
