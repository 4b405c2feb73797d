import { readdir, readFile } from 'node:fs/promises'
import { fileURLToPath } from 'node:url'
import { openDatabase } from '../openDatabase'
import { readMigrationComments } from './migrationComments'
import { printSchema } from './printSchema'
import { readSchema } from './readSchema'

export const schemaFile = fileURLToPath(new URL('../schema.sql', import.meta.url))
const migrations = new URL('../migrations/', import.meta.url)

/** Returns the content of the schema file: the database after all migrations, with the comments of the migrations. */
export async function currentSchema(): Promise<string> {
  const names = (await readdir(migrations)).filter((name) => name.endsWith('.sql')).sort()
  const texts = await Promise.all(
    ['../platform.sql', ...names].map((name) => readFile(new URL(name, migrations), 'utf8')),
  )
  const database = await openDatabase()
  try {
    return printSchema(await readSchema(database), readMigrationComments(texts))
  } finally {
    await database.close()
  }
}
