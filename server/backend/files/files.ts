import type { IpRateLimiter } from '../../rateLimits'
import { HttpError } from '../http/httpTypes'
import { type Database, owner } from '../openDatabase'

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
