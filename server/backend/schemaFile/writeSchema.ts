/*
 * Overwrites the schema file with the current schema, then exits.
 */
import { writeFile } from 'node:fs/promises'
import { currentSchema, schemaFile } from './currentSchema'

await writeFile(schemaFile, await currentSchema())
process.exit(0)
