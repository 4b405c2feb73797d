import { nullish, object, parse, string } from 'valibot'
import { HttpError, type HttpResponse, type Request, readJson } from './http/httpTypes'
import type { Database } from './openDatabase'

const serviceCaller = { role: 'service_role' } as const
const Photo = object({ authUserId: string() })
const Advertisement = object({
  transactionId: string(),
  adUnitId: string(),
  placementId: nullish(string()),
})

/** Approves all new photos, because a local backend has no photo moderation. Returns their number. */
async function reviewPhotos(database: Database): Promise<number> {
  const [count] = await database.queryFirstRow(
    serviceCaller,
    `with reviewed as (update public.photo_reviews set status = 'approved' where status = 'pending' returning 1)
    select count(*) from reviewed`,
    [],
  )
  return Number(count)
}

/** Reviews all waiting photos now, and new photos as soon as players submit them. Hosted backends use a webhook. */
export async function startPhotoReviews(database: Database): Promise<void> {
  const review = () =>
    reviewPhotos(database).catch((cause: unknown) => console.error('New photos could not be reviewed.', cause))
  await review()
  await database.onNotice('photo_reviews', review)
}

/** Serves the functions that pages call by name and that need more rights than a player has. */
export function createFunctionService(database: Database) {
  const functions: Record<string, (userId: string, body: unknown) => Promise<string | null | undefined>> = {
    async avatar_moderate_v1(userId, body) {
      if (parse(Photo, body).authUserId !== userId) throw new HttpError(403, '42501', 'not allowed')
      return JSON.stringify({ ok: true, reviewed: await reviewPhotos(database) })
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
