import { mkdir, open, readdir, rm, stat } from 'node:fs/promises'
import { join } from 'node:path'
import { array, object, safeParse, string } from 'valibot'
import { createIpRateLimiter } from '../../rateLimits'
import { HttpError, type HttpResponse, json, type Request, readJson } from '../http/httpTypes'
import { type Database, owner } from '../openDatabase'
import { type Files, findBucket } from './files'
import { upload } from './upload'

/**
 * Bytes that may be uploaded per IP address: enough for a large event at which all players share one address. The limit
 * prevents a script with many accounts from filling the disk.
 */
const UPLOAD_RATE = { perSecond: (256 * 1024 * 1024) / 3600, burst: 256 * 1024 * 1024 }
/**
 * Files without a row in the database are deleted after this time. Until then, they may belong to an upload that has
 * not finished.
 */
const UPLOAD_TIMEOUT_MS = 10 * 60_000

export async function createFileService(database: Database, folder: string, now: () => number) {
  const files: Files = { database, folder, uploadLimiter: createIpRateLimiter(UPLOAD_RATE), now }
  await mkdir(folder, { recursive: true })
  await removeOrphanedFiles(files)

  return async (request: Request): Promise<HttpResponse> => {
    const [, start, ...rest] = request.path.split('/').map(decodeURIComponent)
    if (start !== 'object') throw new HttpError(404, 'not_found', 'The file service does not know this address.')
    const isReading = request.method === 'GET' || request.method === 'HEAD'
    if (isReading && rest[0] === 'public') return sendFile(files, rest[1] ?? '', rest.slice(2).join('/'))
    const [bucketId = '', ...name] = rest
    if (name.some((segment) => segment === '' || segment === '.' || segment === '..' || segment.includes('/')))
      throw new HttpError(400, 'InvalidKey', 'That is not a name for a file.')
    if (['POST', 'PUT'].includes(request.method) && name.length > 0)
      return upload(files, request, bucketId, name.join('/'))
    if (request.method === 'DELETE') return removeFiles(files, request, bucketId)
    throw new HttpError(404, 'not_found', 'Object not found')
  }
}

/** Deletes files without a row in the database, such as the photos of deleted accounts. */
async function removeOrphanedFiles({ database, folder }: Files) {
  const [text] = await database.queryFirstRow(owner, 'select json_agg(file_id) from storage.objects', [])
  const referencedFiles = new Set<string>(JSON.parse(text ?? '[]') ?? [])
  for (const file of await readdir(folder)) {
    if (referencedFiles.has(file)) continue
    const { mtimeMs } = await stat(join(folder, file))
    if (Date.now() - mtimeMs > UPLOAD_TIMEOUT_MS) await rm(join(folder, file), { force: true })
  }
}

async function sendFile(files: Files, bucketId: string, name: string): Promise<HttpResponse> {
  const { database, folder } = files
  const bucket = await findBucket(files, bucketId)
  const [file, type, cache] = await database.queryFirstRow(
    owner,
    'select file_id::text, mime_type, cache_control from storage.objects where bucket_id = $1 and name = $2 and $3::boolean',
    [bucketId, name, String(bucket.public)],
  )
  if (!file || !type) throw new HttpError(404, 'not_found', 'Object not found')
  const fileHandle = await open(join(folder, file))
  const { size } = await fileHandle.stat()
  return {
    status: 200,
    headers: {
      'content-type': type,
      'content-length': String(size),
      'cache-control': cache ?? 'no-cache',
      'x-content-type-options': 'nosniff',
    },
    // Streamed, because clients that request photos without reading the responses would fill the memory.
    body: fileHandle.createReadStream(),
  }
}

async function removeFiles({ database, folder }: Files, request: Request, bucketId: string): Promise<HttpResponse> {
  const parsedBody = safeParse(object({ prefixes: array(string()) }), readJson(request))
  if (!parsedBody.success) throw new HttpError(400, 'invalid_request', 'Name the files to remove.')
  const [text] = await database.queryFirstRow(
    request.caller,
    `with gone as (delete from storage.objects where bucket_id = $1
      and name in (select json_array_elements_text($2::json)) returning name, file_id)
    select coalesce(json_agg(gone), '[]') from gone`,
    [bucketId, JSON.stringify(parsedBody.output.prefixes)],
  )
  const deletedFiles: { name: string; file_id: string }[] = JSON.parse(text ?? '[]')
  for (const { file_id } of deletedFiles) await rm(join(folder, file_id), { force: true })
  return json(
    200,
    deletedFiles.map(({ name }) => ({ name, bucket_id: bucketId })),
  )
}
