import { nullish, object, parse, string } from 'valibot'
import { deleteFiles, type Files, readStoredFile, storeFile } from './files/files'
import { HttpError, type HttpResponse, type Request, readJson } from './http/httpTypes'
import type { Database } from './openDatabase'

const serviceCaller = { role: 'service_role' } as const
const AVATAR_BUCKET = 'avatars'
const Photo = object({ authUserId: string() })
const Advertisement = object({
  transactionId: string(),
  adUnitId: string(),
  placementId: nullish(string()),
})

/**
 * Reviews all waiting photos, and deletes the files that nobody needs any more. Returns the number of reviewed photos. A
 * local backend has no photo moderation, so it approves every file that exists.
 */
async function reviewPhotos(files: Files): Promise<number> {
  const [waiting] = await files.database.queryFirstRow(
    serviceCaller,
    "select json_agg(r) from public.photo_reviews r where status = 'pending'",
    [],
  )
  const photos: { id: string; file: string; approved_file: string }[] = JSON.parse(waiting ?? '[]') ?? []
  for (const { id, file, approved_file } of photos) {
    const content = await readStoredFile(files, AVATAR_BUCKET, file)
    // A real moderation checks `content` here. The same bytes are then stored for other players, because the player can
    // change the own file at any time.
    if (content) {
      const copy = { name: approved_file, content, type: 'image/jpeg', cacheControl: 'max-age=3600', replaces: true }
      await storeFile(files, serviceCaller, AVATAR_BUCKET, copy)
    }
    await files.database.queryFirstRow(
      serviceCaller,
      "update public.photo_reviews set status = $1 where id = $2 and status = 'pending'",
      [content ? 'approved' : 'rejected', id],
    )
  }
  const [unneeded] = await files.database.queryFirstRow(
    serviceCaller,
    'select json_agg(name) from public.server_unneeded_photos_v1() name',
    [],
  )
  await deleteFiles(files, serviceCaller, AVATAR_BUCKET, JSON.parse(unneeded ?? '[]') ?? [])
  return photos.length
}

/**
 * Reviews photos now, and whenever a row of `photo_reviews` was added, changed or deleted. Hosted backends use a webhook.
 * Returns a function that does it at once. Reviews never run at the same time.
 */
export async function startPhotoReviews(files: Files): Promise<() => Promise<number>> {
  let lastReview: Promise<unknown> = Promise.resolve()
  let nextReview: Promise<number> | undefined
  const review = () => {
    nextReview ??= lastReview.then(() => {
      nextReview = undefined
      return reviewPhotos(files)
    })
    lastReview = nextReview.catch(() => {})
    return nextReview
  }
  const reviewAndLog = () =>
    review().catch((cause: unknown) => console.error('New photos could not be reviewed.', cause))
  await reviewAndLog()
  await files.database.onNotice('photo_reviews', reviewAndLog)
  return review
}

/** Serves the functions that pages call by name and that need more rights than a player has. */
export function createFunctionService(database: Database, reviewPhotos: () => Promise<number>) {
  const functions: Record<string, (userId: string, body: unknown) => Promise<string | null | undefined>> = {
    async avatar_moderate_v1(userId, body) {
      if (parse(Photo, body).authUserId !== userId) throw new HttpError(403, '42501', 'not allowed')
      return JSON.stringify({ ok: true, reviewed: await reviewPhotos() })
    },
    async admob_verify_rewarded_ad_v1(userId, body) {
      const { transactionId, adUnitId, placementId } = parse(Advertisement, body)
      const [text] = await database.queryFirstRow(
        serviceCaller,
        'select public.server_verify_rewarded_ad_v1($1, $2, $3, $4)',
        [userId, transactionId, adUnitId, placementId ?? null],
      )
      return text
    },
  }

  return async (request: Request): Promise<HttpResponse> => {
    const name = request.path.slice(1)
    const runFunction = Object.hasOwn(functions, name) ? functions[name] : undefined
    if (!runFunction) throw new HttpError(404, 'NOT_FOUND', 'Requested function was not found')
    if (request.caller.role !== 'authenticated') throw new HttpError(401, '42501', 'not authenticated')
    const text = await runFunction(request.caller.userId, readJson(request))
    return { status: 200, headers: { 'content-type': 'application/json' }, body: text ?? 'null' }
  }
}
