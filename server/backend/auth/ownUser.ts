/*
 * Lets signed-in players read and change their own account, and sign out. Each handler first takes
 * the user id and session id from the identified caller, not from the fields of the request, so a
 * player can only reach their own account. User rows are read and written as the database owner,
 * while sessions are ended through the sessions object.
 */
import { type Answer, json, Refusal, type Request } from '../http/exchange'
import { owner } from '../openDatabase'
import type { Accounts } from './accounts'
import { readFields } from './fields'
import { demandGoodPassword, hashPassword } from './passwords'
import { demandShort, readUser } from './users'

export async function showUser({ database }: Accounts, request: Request): Promise<Answer> {
  const { userId } = signedIn(request)
  return json(200, await database.as(owner, (tx) => readUser(tx, userId)))
}

export async function changeUser({ database, sessions }: Accounts, request: Request): Promise<Answer> {
  const { userId, sessionId } = signedIn(request)
  const { password, data, email } = readFields(request)
  if (email) throw new Refusal(422, 'validation_failed', 'The e-mail of an account stays as it is.')
  // A missing password arrives as an empty string, which means that the password stays as it is.
  if (password) demandGoodPassword(password)
  // Hashing is slow, so it happens before the transaction opens. A null hash makes the coalesce in
  // the update keep the stored one.
  const hash = password ? await hashPassword(password) : null
  const user = await database.as(owner, async (tx) => {
    const { user_metadata } = await readUser(tx, userId)
    // The update merges the new data into the stored metadata, so the merged result is checked: a
    // stored {a: 1} and a sent {b: 2} count as {a: 1, b: 2}.
    demandShort({ ...user_metadata, ...data })
    await tx.query(
      `update auth.users set encrypted_password = coalesce($2, encrypted_password),
        raw_user_meta_data = raw_user_meta_data || $3::jsonb, updated_at = public.app_now() where id = $1`,
      [userId, hash, JSON.stringify(data)],
    )
    return readUser(tx, userId)
  })
  // The password may have been changed because somebody else knew the old one.
  if (hash) await sessions.end(userId, sessionId, 'others')
  return json(200, user)
}

export async function signOut({ sessions }: Accounts, request: Request): Promise<Answer> {
  const { userId, sessionId } = signedIn(request)
  await sessions.end(userId, sessionId, request.query.get('scope') ?? 'global')
  return { status: 204 }
}

function signedIn({ caller }: Request) {
  if (caller.role !== 'authenticated' || !caller.sessionId)
    throw new Refusal(403, 'session_not_found', 'Auth session missing!')
  return { userId: caller.userId, sessionId: caller.sessionId }
}
