/** A transaction with the rights of the database's owner, in the local database or in a hosted one. */
export type OwnerTransaction = {
  /** Runs any number of statements. */
  exec(sql: string): Promise<unknown>
  query<Row>(sql: string, values?: string[]): Promise<{ rows: Row[] }>
}

/**
 * Returns a statement for each policy and function that drops it, together with the rights to the policy's table and the
 * function's triggers. Triggers have no statements of their own, because only the platform may drop those of its tables.
 */
export async function readDropStatements(tx: OwnerTransaction): Promise<string[]> {
  const { rows } = await tx.query<{ statement: string }>(`
    select format('drop policy %I on %s;', p.polname, c.oid::regclass) || case c.relnamespace
      when 'public'::regnamespace then format(' revoke all on %s from anon, authenticated;', c.oid::regclass)
      else '' end as statement
    from pg_policy p join pg_class c on c.oid = p.polrelid
    union all
    select format('drop function %s%s;', oid::regprocedure, case prorettype when 'trigger'::regtype then ' cascade' end)
    from pg_proc where pronamespace in (to_regnamespace('public'), to_regnamespace('private'))`)
  // Policies come first, because they use functions.
  const statements = rows.map(({ statement }) => statement)
  return statements.sort((a, b) => Number(b.startsWith('drop policy')) - Number(a.startsWith('drop policy')))
}
