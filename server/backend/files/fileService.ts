/*
 * Serves, stores and deletes photos over HTTP. A request is split into a bucket and a name, then
 * goes to one of three paths by its method. Public reading looks the file up in the database and
 * streams it from the disk, while uploads and deletions are handed on together with the request or
 * its caller. The name on the disk is the file's id, not the name from the address.
 */
import { open } from 'node:fs/promises'
import { join } from 'node:path'
import { array, object, safeParse, string } from 'valibot'
import { HttpError, type HttpResponse, json, type Request, readJson } from '../http/httpTypes'
import { owner } from '../openDatabase'
import { deleteFiles, type Files, findBucket } from './files'
import { upload } from './upload'

export function createFileService(files: Files) {
  return async (request: Request): Promise<HttpResponse> => {
    // Splits before decoding, so an encoded slash stays inside its segment. `a%2fb.jpg` becomes
    // the single segment `a/b.jpg`, which the check below rejects, instead of passing as a folder
    // and a file.
    const [, start, ...rest] = request.path.split('/').map(decodeURIComponent)
    if (start !== 'object') throw new HttpError(404, 'not_found', 'The file service does not know this address.')
    const isReading = request.method === 'GET' || request.method === 'HEAD'
    // Comes before the check of the name, because here the name is just a value to compare in a
    // query and does not become a path.
    if (isReading && rest[0] === 'public') return sendFile(files, rest[1] ?? '', rest.slice(2).join('/'))
    const [bucketId = '', ...name] = rest
    if (name.some((segment) => segment === '' || segment === '.' || segment === '..' || segment.includes('/')))
      throw new HttpError(400, 'InvalidKey', 'That is not a name for a file.')
    // An address with a bucket but no name passes the check above, as `some` is false for an empty
    // list, so the length is tested here.
    if (['POST', 'PUT'].includes(request.method) && name.length > 0)
      return upload(files, request, bucketId, name.join('/'))
    if (request.method === 'DELETE') return removeFiles(files, request, bucketId)
    throw new HttpError(404, 'not_found', 'Object not found')
  }
}

async function sendFile(files: Files, bucketId: string, name: string): Promise<HttpResponse> {
  const { database, folder } = files
  const bucket = await findBucket(files, bucketId)
  // For a bucket that is not public, the last condition is false and no row comes back. The answer
  // is then the same 404 as for a missing file.
  const [file, type, cache] = await database.queryFirstRow(
    owner,
    'select file_id::text, mime_type, cache_control from storage.objects where bucket_id = $1 and name = $2 and $3::boolean',
    [bucketId, name, String(bucket.public)],
  )
  if (!file || !type) throw new HttpError(404, 'not_found', 'Object not found')
  const fileHandle = await open(join(folder, file))
  // Takes the size from the open handle, so that the announced length belongs to the very file
  // that is streamed.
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

async function removeFiles(files: Files, request: Request, bucketId: string): Promise<HttpResponse> {
  const parsedBody = safeParse(object({ prefixes: array(string()) }), readJson(request))
  if (!parsedBody.success) throw new HttpError(400, 'invalid_request', 'Name the files to remove.')
  // The answer lists the names that `deleteFiles` returns, not the ones that were asked for.
  const names = await deleteFiles(files, request.caller, bucketId, parsedBody.output.prefixes)
  return json(
    200,
    names.map((name) => ({ name, bucket_id: bucketId })),
  )
}
