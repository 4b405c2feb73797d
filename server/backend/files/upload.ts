/*
 * Takes one uploaded file from the request to the disk and limits how much a user can pile up. The
 * body, a form or raw bytes, is first reduced to content, type and cache control. It must then
 * pass the bucket's rules and the sender's byte quota before it is stored with the caller's
 * rights. Pruning comes last, so the new file counts among the user's newest.
 */
import { rm } from 'node:fs/promises'
import { join } from 'node:path'
import { HttpError, type HttpResponse, json, type Request } from '../http/httpTypes'
import { owner } from '../openDatabase'
import { type Files, findBucket, storeFile } from './files'

/** Files per user, not counting the current profile photo and its approved copy. */
const MAX_FILES = 5

export async function upload(files: Files, request: Request, bucketId: string, name: string): Promise<HttpResponse> {
  const { uploadLimiter, now } = files
  const bucket = await findBucket(files, bucketId)
  const { content, type, cacheControl } = await parseUpload(request)
  if (bucket.allowed_mime_types && !bucket.allowed_mime_types.includes(type))
    throw new HttpError(415, 'invalid_mime_type', `mime type ${type.slice(0, 60)} is not supported`)
  if (bucket.file_size_limit !== null && content.length > bucket.file_size_limit)
    throw new HttpError(413, 'Payload too large', 'The object exceeded the maximum allowed size')
  // The quota is charged after the other checks, so a file refused for its type or size uses up
  // none of it.
  if (!uploadLimiter(request.ip, now()).take(now(), content.length))
    throw new HttpError(429, 'over_request_rate_limit', 'Request rate limit reached')

  const replaces = request.header('x-upsert') === 'true'
  const file = await storeFile(files, request.caller, bucketId, { name, content, type, cacheControl, replaces })
  await removeOldUploads(files, bucketId, name.split('/')[0])
  return json(200, { Id: file, Key: `${bucketId}/${name}` })
}

/** Deletes old files of a user. Otherwise, former profile photos and repeated uploads would fill the disk. */
async function removeOldUploads({ database, folder }: Files, bucketId: string, userId: string) {
  // This runs as owner, not as the caller. Of the files that no photo review names, the five most
  // recently updated stay: with seven, the two oldest go.
  const [text] = await database.queryFirstRow(
    owner,
    `with gone as (delete from storage.objects where id in (
      select id from storage.objects o where bucket_id = $1 and split_part(name, '/', 1) = $2
        and not exists (select from public.photo_reviews r where r.user_id::text = $2 and o.name in (r.file, r.approved_file))
        order by updated_at desc offset ${MAX_FILES})
      returning file_id)
    select json_agg(file_id) from gone`,
    [bucketId, userId],
  )
  // The rows are already gone, so a crash here leaves only orphaned files, which openFiles removes
  // at the next start.
  for (const file of JSON.parse(text ?? '[]') ?? []) await rm(join(folder, file), { force: true })
}

/** Browsers send a form that contains the file, other clients the raw bytes. */
async function parseUpload(request: Request) {
  const type = request.header('content-type') ?? ''
  if (!type.startsWith('multipart/form-data')) {
    return { content: request.body, type, cacheControl: request.header('cache-control') ?? 'no-cache' }
  }
  // The content type has to be passed along because it holds the boundary between the form's
  // parts. A malformed form becomes an empty one and ends in the 400 below.
  const form = await new Response(new Uint8Array(request.body), { headers: { 'content-type': type } })
    .formData()
    .catch(() => new FormData())
  const file = [...form.values()].find((value) => value instanceof Blob)
  if (!file) throw new HttpError(400, 'invalid_request', 'There is no file in the request.')
  // '3600' becomes max-age=3600, while a missing, zero or non-numeric value becomes no-cache.
  const seconds = Number(form.get('cacheControl') ?? 0)
  return {
    content: Buffer.from(await file.arrayBuffer()),
    type: file.type,
    cacheControl: seconds > 0 ? `max-age=${seconds}` : 'no-cache',
  }
}
