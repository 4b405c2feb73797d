import { HttpError, type HttpResponse, json, type Request } from '../http/httpTypes'
import { owner } from '../openDatabase'
import type { AuthContext } from './authContext'
import { readFields } from './fields'
import { ensureValidPassword, hashPassword, isPassword } from './passwords'
import { ensureShortMetadata, readUser } from './users'

export async function showUser({ database }: AuthContext, request: Request): Promise<HttpResponse> {
  const { userId } = ensureSignedIn(request)
  return json(200, await database.runAs(owner, (tx) => readUser(tx, userId)))
}

export async function changeUser({ database, sessions }: AuthContext, request: Request): Promise<HttpResponse> {
  const { userId, sessionId } = ensureSignedIn(request)
  const { password, data, email } = readFields(request)
  if (email) throw new HttpError(422, 'validation_failed', 'The e-mail of an account stays as it is.')
  if (password) {
    ensureValidPassword(password)
    const [presentHash] = await database.queryFirstRow(
      owner,
      'select encrypted_password from auth.users where id = $1',
      [userId],
    )
    if (presentHash && (await isPassword(password, presentHash)))
      throw new HttpError(422, 'same_password', 'New password should be different from the old password.')
  }
  const hash = password ? await hashPassword(password) : null
  const user = await database.runAs(owner, async (tx) => {
    const { user_metadata } = await readUser(tx, userId)
    ensureShortMetadata({ ...user_metadata, ...data })
    await tx.query(
      `update auth.users set encrypted_password = coalesce($2, encrypted_password),
        raw_user_meta_data = jsonb_strip_nulls(raw_user_meta_data || $3::jsonb), updated_at = public.app_now() where id = $1`,
      [userId, hash, JSON.stringify(data)],
    )
    return readUser(tx, userId)
  })
  // Ends all other sessions after a password change, because somebody else may have known the old password.
  if (hash) await sessions.end(userId, sessionId, 'others')
  return json(200, user)
}

export async function signOut({ sessions }: AuthContext, request: Request): Promise<HttpResponse> {
  const { userId, sessionId } = ensureSignedIn(request)
  await sessions.end(userId, sessionId, request.query.get('scope') ?? 'global')
  return { status: 204 }
}

function ensureSignedIn({ caller }: Request) {
  if (caller.role !== 'authenticated' || !caller.sessionId)
    throw new HttpError(403, 'session_not_found', 'Auth session missing!')
  return { userId: caller.userId, sessionId: caller.sessionId }
}
