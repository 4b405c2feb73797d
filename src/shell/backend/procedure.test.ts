import * as v from 'valibot'
import { expect, test } from 'vitest'
import { readRows } from './procedure'

const rows = v.array(v.object({ id: v.number() }))

test.each([
  ['rows', { data: [{ id: 1 }], error: null, status: 200 }, { ok: true, value: [{ id: 1 }] }],
  ['rows of another shape', { data: [{}], error: null }, { ok: false, reason: 'unreadable' }],
  ['an expired session', { data: null, error: { code: 'PGRST301' } }, { ok: false, reason: 'signed-out' }],
  ['no session at all', { data: null, error: { code: '42501' }, status: 401 }, { ok: false, reason: 'signed-out' }],
  ['rows of other players', { data: null, error: { code: '42501' }, status: 403 }, { ok: false, reason: 'forbidden' }],
  ['a page from a gateway', { data: null, error: { message: '<html>502</html>' } }, { ok: false, reason: 'network' }],
  [
    'an error text from a gateway',
    { data: null, error: { message: 'An invalid response was received' }, status: 502 },
    { ok: false, reason: 'network' },
  ],
  [
    'the login page of a public network',
    { data: null, error: { message: 'SyntaxError: Unexpected token <' }, status: 200 },
    { ok: false, reason: 'network' },
  ],
  ['a lost connection', { data: null, error: { message: 'Failed to fetch' } }, { ok: false, reason: 'network' }],
])('a table query returns %s', async (_name, reply, expected) => {
  expect(await readRows(Promise.resolve(reply), rows)).toMatchObject(expected)
})

test('without a backend no query is sent', async () => {
  expect(await readRows(undefined, rows)).toMatchObject({ ok: false, reason: 'no-backend' })
})
