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

/** Serves the functions that pages call by name and that need more rights than a player has. */
export function createFunctionService(database: Database) {
  const functions: Record<string, (userId: string, body: unknown) => Promise<string | null | undefined>> = {
    async avatar_moderate_v1(userId, body) {
      if (parse(Photo, body).authUserId !== userId) throw new HttpError(403, '42501', 'not allowed')
      // A local backend has no photo moderation, so new photos are approved at once.
      const [text] = await database.queryFirstRow(
        serviceCaller,
        `with reviewed as (update public.profiles set avatar_moderation_status = 'approved'
          where auth_user_id = $1 and avatar_moderation_status = 'pending' returning 1)
        select json_build_object('ok', true, 'reviewed', count(*)) from reviewed`,
        [userId],
      )
      return text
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
