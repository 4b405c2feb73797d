/*
 * Checks two limits on a database that is opened directly, without a web server: the row limit
 * that `procedureCall` writes into its statements, and the time limit for the role `anon`. Both
 * tests share the database and create what they need as its owner.
 */
import { afterAll, expect, it } from 'vitest'
import { openDatabase, owner } from '../openDatabase'
import { readCatalogue } from './catalogue'
import { procedureCall } from './procedures'

const database = await openDatabase({ statementTimeoutsMs: { anon: 100 } })
afterAll(() => database.close())

it('returns at most 1,000 rows of a procedure', async () => {
  // Each function returns one row more than `MAX_ROWS`. The first counts as `values`, the second
  // as `rows`, so both limited statements are tried.
  await database.runAs(owner, (tx) =>
    tx.exec(`
      create function public.numbers_v1() returns setof integer language sql as 'select generate_series(1, 1001)';
      create function public.rows_v1() returns table (id integer) language sql as 'select generate_series(1, 1001)';
      grant execute on function public.numbers_v1(), public.rows_v1() to anon`),
  )
  // Has to be read after the functions are created, or they would be unknown.
  const catalogue = await readCatalogue(database)
  const call = async (name: string) => {
    const [text] = await database.queryFirstRow({ role: 'anon' }, procedureCall(catalogue, 'anon', name, []), [])
    const rows: unknown[] = JSON.parse(text ?? 'null')
    return [rows.length, rows.at(-1)]
  }
  expect([await call('numbers_v1'), await call('rows_v1')]).toEqual([
    [1000, 1000],
    [1000, { id: 1000 }],
  ])
})

it('cancels slow statements of players, together with what they have changed', async () => {
  await database.runAs(owner, (tx) =>
    tx.exec('create table public.notes (text text); grant all on public.notes to anon'),
  )
  const addNotes = (count: number) =>
    database.queryFirstRow(
      { role: 'anon' },
      `insert into public.notes select md5(n::text) from generate_series(1, ${count}) n`,
      [],
    )
  await expect(addNotes(500_000)).rejects.toMatchObject({ code: '57014' })
  await addNotes(1)
  // A count of 1 instead of 500,001 shows that the cancelled insert left nothing behind.
  expect(await database.queryFirstRow(owner, 'select count(*) from public.notes', [])).toEqual(['1'])
})
