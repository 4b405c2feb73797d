import type { Transaction } from '@electric-sql/pglite'
import { HttpError } from '../http/httpTypes'
import { type Database, owner } from '../openDatabase'
import type { Tokens } from './tokens'
import { readUser, type User } from './users'

const ACCESS_SECONDS = 3600
const REFRESH_HOURS = 720
/**
 * The number of refresh tokens that are kept per session. If a response is lost, the player's page still uses an older
 * token.
 */
const MAX_TOKENS = 20
/** A replaced refresh token still works for this time, because several tabs may use it at once. */
const REUSE_SECONDS = 10
/** Sessions per player. Players forget to sign out of old devices, and a script could sign in a million times a day. */
const MAX_SESSIONS = 100

export type Session = { access_token: string; refresh_token: string; expires_in: number; user: User }

/**
 * Sessions last until they are ended, or for 30 days without use. Their ids are cached, which saves a query per
 * request.
 */
export async function createSessions(database: Database, tokens: Tokens, now: () => number) {
  const stored = await database.runAs(owner, async (tx) => {
    await tx.query(`delete from auth.sessions s where not exists (
      select from auth.refresh_tokens r where r.session_id = s.id and r.expires_at > public.app_now())`)
    return tx.query<{ id: string }>('select id from auth.sessions')
  })
  const endListeners: (() => void)[] = []
  const running = new Set(stored.rows.map(({ id }) => id))

  async function issueTokens(
    tx: Transaction,
    sessionId: string,
    userId: string,
    method: string,
    parent: string | null,
  ) {
    const user = await readUser(tx, userId)
    const refreshToken = tokens.newSecret()
    // The oldest tokens are deleted first. If a replacement were deleted before the token that it replaced, the old
    // token would become valid again.
    await tx.query(
      `delete from auth.refresh_tokens where session_id = $1 and token_hash <> $2 and token_hash not in (
        select token_hash from auth.refresh_tokens where session_id = $1 order by expires_at desc limit ${MAX_TOKENS})`,
      [sessionId, parent ?? ''],
    )
    await tx.query(
      `insert into auth.refresh_tokens (token_hash, session_id, parent_hash, expires_at)
      values ($1, $2, $3, public.app_now() + $4 * interval '1 hour')`,
      [tokens.hash(refreshToken), sessionId, parent, REFRESH_HOURS],
    )
    const issuedAt = Math.floor(now() / 1000)
    const session = {
      access_token: tokens.sign({
        aud: 'authenticated',
        role: 'authenticated',
        sub: user.id,
        email: user.email,
        phone: user.phone,
        app_metadata: user.app_metadata,
        user_metadata: user.user_metadata,
        session_id: sessionId,
        amr: [{ method, timestamp: issuedAt }],
        iat: issuedAt,
        exp: issuedAt + ACCESS_SECONDS,
      }),
      token_type: 'bearer',
      expires_in: ACCESS_SECONDS,
      expires_at: issuedAt + ACCESS_SECONDS,
      refresh_token: refreshToken,
      user,
    }
    running.add(sessionId)
    return session
  }

  function removeFromCache(endedSessions: { id: string }[]) {
    if (endedSessions.length === 0) return
    for (const { id } of endedSessions) running.delete(id)
    for (const listener of endListeners) listener()
  }

  return {
    isRunning: (sessionId: string | undefined) => sessionId !== undefined && running.has(sessionId),

    onEnd: (listener: () => void) => void endListeners.push(listener),

    async start(tx: Transaction, userId: string, method: string): Promise<Session> {
      await tx.query('update auth.users set last_sign_in_at = public.app_now() where id = $1', [userId])
      const { rows } = await tx.query<{ id: string }>(
        'insert into auth.sessions (user_id, method) values ($1, $2) returning id',
        [userId, method],
      )
      const session = await issueTokens(tx, String(rows[0]?.id), userId, method, null)
      const unused = await tx.query<{ id: string }>(
        `delete from auth.sessions where id in (
          select s.id from auth.sessions s left join auth.refresh_tokens r on r.session_id = s.id
          where s.user_id = $1 group by s.id order by max(r.expires_at) desc nulls last offset ${MAX_SESSIONS})
        returning id`,
        [userId],
      )
      removeFromCache(unused.rows)
      return session
    },

    async refresh(refreshToken: string): Promise<Session> {
      const hash = tokens.hash(refreshToken)
      const session = await database.runAs(owner, async (tx) => {
        // A token stays valid until its replacement is used, because the response with the replacement may have been
        // lost. A later use ends the session: somebody may have stolen the token.
        const { rows } = await tx.query<{ session_id: string; user_id: string; method: string; is_reused: boolean }>(
          `update auth.refresh_tokens r set used_at = coalesce(used_at, public.app_now())
          from auth.sessions s
          where s.id = r.session_id and r.token_hash = $1 and r.expires_at > public.app_now()
          returning s.id as session_id, s.user_id, s.method,
            r.used_at < public.app_now() - interval '${REUSE_SECONDS} seconds'
              and exists (select from auth.refresh_tokens n where n.parent_hash = r.token_hash and n.used_at is not null)
              as is_reused`,
          [hash],
        )
        const [row] = rows
        if (!row) return undefined
        if (!row.is_reused) return issueTokens(tx, row.session_id, row.user_id, row.method, hash)
        await tx.query('delete from auth.sessions where id = $1', [row.session_id])
        return { endedSessionId: row.session_id }
      })
      if (!session)
        throw new HttpError(400, 'refresh_token_not_found', 'Invalid Refresh Token: Refresh Token Not Found')
      if ('endedSessionId' in session) {
        removeFromCache([{ id: session.endedSessionId }])
        throw new HttpError(400, 'refresh_token_already_used', 'Invalid Refresh Token: Already Used')
      }
      return session
    },

    /** Ends sessions of a user: all, only the given one, or all others. */
    async end(tx: Transaction, userId: string, sessionId: string, scope: string) {
      const { rows } = await tx.query<{ id: string }>(
        `delete from auth.sessions
        where user_id = $1 and case $3 when 'local' then id = $2 when 'others' then id <> $2 else true end returning id`,
        [userId, sessionId, scope],
      )
      removeFromCache(rows)
    },
  }
}

export type Sessions = Awaited<ReturnType<typeof createSessions>>
