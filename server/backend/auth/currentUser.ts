import type { Transaction } from '@electric-sql/pglite'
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
  return database.runAs(owner, async (tx) => {
    const method = await readSignInMethod(tx, sessionId)
    // Pages change passwords only after an e-mail link. Somebody who knows the old password could otherwise change it
    // again and again, which would end each session that the owner starts with such a link.
    if (hash && method === 'password')
      throw new HttpError(403, 'reauthentication_needed', 'Open the link of a password reset to change the password.')
    const { user_metadata } = await readUser(tx, userId)
    ensureShortMetadata({ ...user_metadata, ...data })
    await tx.query(
      `update auth.users set encrypted_password = coalesce($2, encrypted_password),
        raw_user_meta_data = jsonb_strip_nulls(raw_user_meta_data || $3::jsonb), updated_at = public.app_now() where id = $1`,
      [userId, hash, JSON.stringify(data)],
    )
    // Ends all other sessions after a password change, because somebody else may have known the old password.
    if (hash) await sessions.end(tx, userId, sessionId, 'others')
    return json(200, await readUser(tx, userId))
  })
}

export async function signOut({ database, sessions }: AuthContext, request: Request): Promise<HttpResponse> {
  const { userId, sessionId } = ensureSignedIn(request)
  return database.runAs(owner, async (tx) => {
    await readSignInMethod(tx, sessionId)
    await sessions.end(tx, userId, sessionId, request.query.get('scope') ?? 'global')
    return { status: 204 }
  })
}

const noSessionError = () => new HttpError(403, 'session_not_found', 'Auth session missing!')

function ensureSignedIn({ caller }: Request) {
  if (caller.role !== 'authenticated' || !caller.sessionId) throw noSessionError()
  return { userId: caller.userId, sessionId: caller.sessionId }
}

/**
 * Returns how the player has signed in. The session may have ended since the caller was identified, because a request can
 * take minutes to arrive, and hashing a password is slow.
 */
async function readSignInMethod(tx: Transaction, sessionId: string): Promise<string> {
  const { rows } = await tx.query<{ method: string }>('select method from auth.sessions where id = $1', [sessionId])
  if (!rows[0]) throw noSessionError()
  return rows[0].method
}
