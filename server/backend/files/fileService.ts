import { randomUUID } from 'node:crypto'
import { mkdir, open, readdir, rm, stat, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { array, object, safeParse, string } from 'valibot'
import { createAddressAllowances } from '../../rateLimits'
import { type Answer, json, Refusal, type Request, readJson } from '../http/exchange'
import type { Database } from '../openDatabase'

type Bucket = { id: string; public: boolean; file_size_limit: number | null; allowed_mime_types: string[] | null }
const owner = { role: 'owner' } as const
/** Of one person, beside the photo that the profile shows. */
const MOST_FILES = 5
/** For each network address: the photos of a full hall. A script that opens accounts would else fill the disk. */
const UPLOADED_BYTES = { perSecond: (256 * 1024 * 1024) / 3600, burst: 256 * 1024 * 1024 }
/** A file that is just being uploaded has no row yet. */
const SURELY_UPLOADED_MS = 10 * 60_000

/** Players' files: their content in a folder, all else in tables whose row rules say who may do what. */
export async function createFileService(database: Database, folder: string, now: () => number) {
  const uploadedFrom = createAddressAllowances(UPLOADED_BYTES)
  await mkdir(folder, { recursive: true })
  await sweep()

  /** Removes what no row names any more, such as the photos of deleted accounts. */
  async function sweep() {
    const [text] = await database.answer(owner, 'select json_agg(file_id) from storage.objects', [])
    const named = new Set<string>(JSON.parse(text ?? '[]') ?? [])
    for (const file of await readdir(folder)) {
      if (named.has(file)) continue
      const { mtimeMs } = await stat(join(folder, file))
      if (Date.now() - mtimeMs > SURELY_UPLOADED_MS) await rm(join(folder, file), { force: true })
    }
  }

  async function bucketOf(id: string): Promise<Bucket> {
    const [text] = await database.answer(owner, 'select to_json(b) from storage.buckets b where id = $1', [id])
    if (!text) throw new Refusal(404, 'not_found', 'Bucket not found')
    return JSON.parse(text)
  }

  async function show(bucketId: string, name: string): Promise<Answer> {
    const bucket = await bucketOf(bucketId)
    const [file, type, cache] = await database.answer(
      owner,
      'select file_id::text, mime_type, cache_control from storage.objects where bucket_id = $1 and name = $2 and $3::boolean',
      [bucketId, name, String(bucket.public)],
    )
    if (!file || !type) throw new Refusal(404, 'not_found', 'Object not found')
    const opened = await open(join(folder, file))
    const { size } = await opened.stat()
    return {
      status: 200,
      headers: {
        'content-type': type,
        'content-length': String(size),
        'cache-control': cache ?? 'no-cache',
        'x-content-type-options': 'nosniff',
      },
      // Piece by piece: whoever asks for photos and takes none would else fill the memory with them.
      body: opened.createReadStream(),
    }
  }

  async function keep(request: Request, bucketId: string, name: string): Promise<Answer> {
    const bucket = await bucketOf(bucketId)
    const { content, type, cacheControl } = await uploadOf(request)
    if (bucket.allowed_mime_types && !bucket.allowed_mime_types.includes(type))
      throw new Refusal(415, 'invalid_mime_type', `mime type ${type.slice(0, 60)} is not supported`)
    if (bucket.file_size_limit !== null && content.length > bucket.file_size_limit)
      throw new Refusal(413, 'Payload too large', 'The object exceeded the maximum allowed size')
    if (!uploadedFrom(request.networkAddress, now()).take(now(), content.length))
      throw new Refusal(429, 'over_request_rate_limit', 'Request rate limit reached')

    const file = randomUUID()
    await writeFile(join(folder, file), content, { flush: true })
    const replaces = request.header('x-upsert') === 'true'
    const values = [bucketId, name, file, String(content.length), type, cacheControl]
    let former: string | null = null
    try {
      // The file that gives way is named by the same statement: of two uploads at once, each would see the one before both.
      ;[former = null] = await database.answer(
        request.caller,
        `with former as (select file_id from storage.objects where bucket_id = $1 and name = $2)
        insert into storage.objects (bucket_id, name, file_id, size, mime_type, cache_control, owner)
        values ($1, $2, $3, $4, $5, $6, auth.uid())
        ${
          replaces
            ? `on conflict (bucket_id, name) do update set file_id = excluded.file_id, size = excluded.size,
                mime_type = excluded.mime_type, cache_control = excluded.cache_control, updated_at = public.app_now()`
            : ''
        }
        returning (select file_id::text from former)`,
        values,
      )
    } catch (cause) {
      await rm(join(folder, file), { force: true })
      throw cause
    }
    if (former) await rm(join(folder, former), { force: true })
    await tidyUp(bucketId, name.split('/')[0])
    return json(200, { Id: file, Key: `${bucketId}/${name}` })
  }

  /** Pages leave former photos behind. Whoever uploads without end still fills no disk. */
  async function tidyUp(bucketId: string, person: string) {
    const [text] = await database.answer(
      owner,
      `with gone as (delete from storage.objects o where bucket_id = $1 and split_part(name, '/', 1) = $2
        and id not in (select id from storage.objects where bucket_id = $1 and split_part(name, '/', 1) = $2
          order by updated_at desc limit ${MOST_FILES})
        and not exists (select from public.profiles where auth_user_id::text = $2
          and right(split_part(avatar_url, '?', 1), length(o.name) + 1) = '/' || o.name)
        returning file_id)
      select json_agg(file_id) from gone`,
      [bucketId, person],
    )
    for (const file of JSON.parse(text ?? '[]') ?? []) await rm(join(folder, file), { force: true })
  }

  async function remove(request: Request, bucketId: string): Promise<Answer> {
    const wanted = safeParse(object({ prefixes: array(string()) }), readJson(request))
    if (!wanted.success) throw new Refusal(400, 'invalid_request', 'Name the files to remove.')
    const [text] = await database.answer(
      request.caller,
      `with gone as (delete from storage.objects where bucket_id = $1
        and name in (select json_array_elements_text($2::json)) returning name, file_id)
      select coalesce(json_agg(gone), '[]') from gone`,
      [bucketId, JSON.stringify(wanted.output.prefixes)],
    )
    const gone: { name: string; file_id: string }[] = JSON.parse(text ?? '[]')
    for (const { file_id } of gone) await rm(join(folder, file_id), { force: true })
    return json(
      200,
      gone.map(({ name }) => ({ name, bucket_id: bucketId })),
    )
  }

  return async (request: Request): Promise<Answer> => {
    const [, start, ...rest] = request.path.split('/').map(decodeURIComponent)
    if (start !== 'object') throw new Refusal(404, 'not_found', 'The file service does not know this address.')
    const isReading = request.method === 'GET' || request.method === 'HEAD'
    if (isReading && rest[0] === 'public') return show(rest[1] ?? '', rest.slice(2).join('/'))
    const [bucketId = '', ...name] = rest
    if (name.some((part) => part === '' || part === '.' || part === '..' || part.includes('/')))
      throw new Refusal(400, 'InvalidKey', 'That is not a name for a file.')
    if (['POST', 'PUT'].includes(request.method) && name.length > 0) return keep(request, bucketId, name.join('/'))
    if (request.method === 'DELETE') return remove(request, bucketId)
    throw new Refusal(404, 'not_found', 'Object not found')
  }
}

/** Browsers send a form with the file in it, other callers the bare bytes. */
async function uploadOf(request: Request) {
  const type = request.header('content-type') ?? ''
  if (!type.startsWith('multipart/form-data')) {
    return { content: request.body, type, cacheControl: request.header('cache-control') ?? 'no-cache' }
  }
  const form = await new Response(new Uint8Array(request.body), { headers: { 'content-type': type } })
    .formData()
    .catch(() => new FormData())
  const file = [...form.values()].find((value) => value instanceof Blob)
  if (!file) throw new Refusal(400, 'invalid_request', 'There is no file in the request.')
  const seconds = Number(form.get('cacheControl') ?? 0)
  return {
    content: Buffer.from(await file.arrayBuffer()),
    type: file.type,
    cacheControl: seconds > 0 ? `max-age=${seconds}` : 'no-cache',
  }
}
