import { HttpError, type HttpResponse, json, type Request } from '../http/httpTypes'
import { owner } from '../openDatabase'
import { rateLimitError } from './accountLimits'
import type { AuthContext } from './authContext'
import { readFields } from './fields'
import { isPassword } from './passwords'

export async function signIn(accounts: AuthContext, request: Request): Promise<HttpResponse> {
  const fields = readFields(request)
  const kind = request.query.get('grant_type')
  if (kind === 'refresh_token') return json(200, await accounts.sessions.refresh(fields.refresh_token))
  if (kind === 'pkce') return signInByLink(accounts, fields.auth_code, fields.code_verifier)
  if (kind === 'password') return signInByPassword(accounts, request.ip, fields)
  throw new HttpError(400, 'validation_failed', 'That way of signing in is not known.')
}

/** Signs in with the code from an e-mail link or from a provider's redirect. */
async function signInByLink(
  { database, sessions, codes }: AuthContext,
  code: string,
  verifier: string,
): Promise<HttpResponse> {
  return database.runAs(owner, async (tx) => {
    const { userId, kind } = await codes.redeemLink(tx, code, verifier)
    await tx.query(
      'update auth.users set email_confirmed_at = coalesce(email_confirmed_at, public.app_now()) where id = $1',
      [userId],
    )
    return json(200, await sessions.start(tx, userId, kind))
  })
}

const wrongPasswordError = () => new HttpError(400, 'invalid_credentials', 'Invalid login credentials')

async function signInByPassword(
  { database, sessions, limits }: AuthContext,
  ip: string,
  { email, password }: { email: string; password: string },
): Promise<HttpResponse> {
  // Counts the attempt before the slow password check, so that parallel guesses are limited as well.
  if (!limits.failedSignIns.take(ip, email)) throw rateLimitError('over_request_rate_limit')
  const { rows } = await database.runAs(owner, (tx) =>
    tx.query<{ id: string; encrypted_password: string | null; email_confirmed_at: Date | null }>(
      'select id, encrypted_password, email_confirmed_at from auth.users where email = $1',
      [email],
    ),
  )
  const user = rows[0]
  // Checks a dummy hash for unknown e-mail addresses, so that the response time does not reveal which accounts exist.
  const isRight = await isPassword(password, user?.encrypted_password ?? `scrypt::${'A'.repeat(43)}`)
  if (!user?.encrypted_password || !isRight) throw wrongPasswordError()
  // This counts as a failed attempt. Otherwise, somebody who has signed up with another person's address could try again
  // and again until that person confirms it.
  if (!user.email_confirmed_at) throw new HttpError(400, 'email_not_confirmed', 'Email not confirmed')
  const session = await database.runAs(owner, async (tx) => {
    // The owner may have replaced the password during the slow check, which has ended all sessions of the old one.
    const { rows: unchanged } = await tx.query('select from auth.users where id = $1 and encrypted_password = $2', [
      user.id,
      user.encrypted_password,
    ])
    if (!unchanged[0]) throw wrongPasswordError()
    return sessions.start(tx, user.id, 'password')
  })
  limits.failedSignIns.forget(ip, email)
  return json(200, session)
}
