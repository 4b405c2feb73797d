/*
 * Compares the stored schema text with a newly computed one.
 */
import { readFile } from 'node:fs/promises'
import { expect, it } from 'vitest'
import { currentSchema, schemaFile } from './currentSchema'

it('matches the database after all migrations', async () => {
  // Compares outside `expect`, so that a failure shows the message instead of two long texts.
  const isTrue = (await readFile(schemaFile, 'utf8')) === (await currentSchema())
  expect(isTrue, 'server/backend/schema.sql is out of date. Write it anew: npm run schema').toBe(true)
})
