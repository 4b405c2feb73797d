import { expect, it } from 'vitest'
import { connectHostedDatabase } from './connectHostedDatabase'

it.each([
  ['postgres://ann:secret@db.example:5432/postgres', 'require'],
  ['postgres://ann:secret@localhost.example/postgres', 'require'],
  ['postgres://ann:secret@db.example/postgres?sslmode=disable', false],
  ['postgres://ann:secret@localhost:5432/postgres', 'prefer'],
  ['postgres://ann:secret@[::1]/postgres', 'prefer'],
  ['postgres://ann@/postgres?host=/var/run/postgresql', 'prefer'],
  ['postgres://ann:secret@localhost/postgres?sslmode=require', 'require'],
])('%s is opened with the encryption "%s"', (url, ssl) => {
  expect(connectHostedDatabase(url).options.ssl).toBe(ssl)
})
