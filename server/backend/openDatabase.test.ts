/*
 * Checks that opening a damaged data folder fails and leaves its table file unchanged.
 */
import { mkdir, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished } from 'vitest'
import { openDatabase } from './openDatabase'

it.each([
  ['missing', undefined],
  ['empty', ''],
])('a database whose version is %s is kept for a repair', async (_, version) => {
  const dataDir = await mkdtemp(join(tmpdir(), 'velmora-damaged-'))
  onTestFinished(() => rm(dataDir, { recursive: true }))
  const table = join(dataDir, 'base', '16384')
  await mkdir(join(dataDir, 'base'))
  await writeFile(table, 'players')
  // Without this file, the `base` folder alone reveals the damage before the database is created.
  // With an empty one, the folder counts as an existing database, and the error follows from the
  // failed start.
  if (version !== undefined) await writeFile(join(dataDir, 'PG_VERSION'), version)
  await expect(openDatabase({ dataDir })).rejects.toThrow('Restore a backup')
  expect(await readFile(table, 'utf8')).toBe('players')
})
