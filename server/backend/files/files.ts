import { createHash, randomUUID } from 'node:crypto'
import { mkdir, readdir, readFile, rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { createIpRateLimiter, type IpRateLimiter } from '../../rateLimits'
import { HttpError } from '../http/httpTypes'
import { type Caller, type Database, owner } from '../openDatabase'

/**
 * Bytes that may be uploaded per IP address: enough for a large event at which all players share one address. The limit
 * prevents a script with many accounts from filling the disk.
 */
const UPLOAD_RATE = { perSecond: (256 * 1024 * 1024) / 3600, burst: 256 * 1024 * 1024 }
/** The names of stored files, which are UUIDs. Other files in the folder do not belong to the server. */
const STORED_FILE = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/

/** The content of players' files is stored in a folder, their metadata and access rules in the database. */
export type Files = {
  database: Database
  folder: string
  /** The upload quota per IP address, in bytes. */
  uploadLimiter: IpRateLimiter
  now: () => number
}

type Bucket = { id: string; public: boolean; file_size_limit: number | null; allowed_mime_types: string[] | null }

export async function findBucket({ database }: Files, id: string): Promise<Bucket> {
  const [text] = await database.queryFirstRow(owner, 'select to_json(b) from storage.buckets b where id = $1', [id])
  if (!text) throw new HttpError(404, 'not_found', 'Bucket not found')
  return JSON.parse(text)
}

export async function openFiles(database: Database, folder: string, now: () => number): Promise<Files> {
  const files: Files = { database, folder, uploadLimiter: createIpRateLimiter(UPLOAD_RATE), now }
  await mkdir(folder, { recursive: true, mode: 0o700 })
  await removeOrphanedFiles(files)
  return files
}

/** Deletes files without a row in the database, for example of an upload that was interrupted by the end of the server. */
async function removeOrphanedFiles({ database, folder }: Files) {
  const [text] = await database.queryFirstRow(owner, 'select json_agg(file_id) from storage.objects', [])
  const referencedFiles = new Set<string>(JSON.parse(text ?? '[]') ?? [])
  for (const file of await readdir(folder))
    if (STORED_FILE.test(file) && !referencedFiles.has(file)) await rm(join(folder, file), { force: true })
}

type NewFile = { name: string; content: Buffer; type: string; cacheControl: string; replaces: boolean }

/** Stores a file with the rights of the caller, and returns its id. */
export async function storeFile({ database, folder }: Files, caller: Caller, bucketId: string, newFile: NewFile) {
  const { name, content, type, cacheControl, replaces } = newFile
  const file = randomUUID()
  await writeFile(join(folder, file), content, { flush: true })
  const metadata = JSON.stringify({ eTag: `"${createHash('md5').update(content).digest('hex')}"` })
  const values = [bucketId, name, file, String(content.length), type, cacheControl, metadata]
  let replacedFile: string | null = null
  try {
    // The statement that stores the new file also returns the replaced one. With a separate query, two simultaneous
    // uploads would both find the same old file.
    ;[replacedFile = null] = await database.queryFirstRow(
      caller,
      `with former as (select file_id from storage.objects where bucket_id = $1 and name = $2)
      insert into storage.objects (bucket_id, name, file_id, size, mime_type, cache_control, metadata, owner)
      values ($1, $2, $3, $4, $5, $6, $7, auth.uid())
      ${
        replaces
          ? `on conflict (bucket_id, name) do update set file_id = excluded.file_id, size = excluded.size,
              mime_type = excluded.mime_type, cache_control = excluded.cache_control, metadata = excluded.metadata,
              updated_at = public.app_now()`
          : ''
      }
      returning (select file_id::text from former)`,
      values,
    )
  } catch (cause) {
    await rm(join(folder, file), { force: true })
    throw cause
  }
  if (replacedFile) await rm(join(folder, replacedFile), { force: true })
  return file
}

/** Returns the content of a file, or undefined if there is no such file. */
export async function readStoredFile({ database, folder }: Files, bucketId: string, name: string) {
  const [file] = await database.queryFirstRow(
    owner,
    'select file_id::text from storage.objects where bucket_id = $1 and name = $2',
    [bucketId, name],
  )
  if (!file) return undefined
  return readFile(join(folder, file)).catch((cause: NodeJS.ErrnoException) => {
    if (cause.code === 'ENOENT') return undefined
    throw cause
  })
}

/** Deletes those of the named files that the caller may delete, and returns their names. */
export async function deleteFiles({ database, folder }: Files, caller: Caller, bucketId: string, names: string[]) {
  const [text] = await database.queryFirstRow(
    caller,
    `with gone as (delete from storage.objects where bucket_id = $1
      and name in (select json_array_elements_text($2::json)) returning name, file_id)
    select coalesce(json_agg(gone), '[]') from gone`,
    [bucketId, JSON.stringify(names)],
  )
  const deletedFiles: { name: string; file_id: string }[] = JSON.parse(text ?? '[]')
  for (const { file_id } of deletedFiles) await rm(join(folder, file_id), { force: true })
  return deletedFiles.map(({ name }) => name)
}
