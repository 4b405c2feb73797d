/*
 * Creates accounts and reads them back in the shape that the client library expects. Both database
 * functions work inside the caller's transaction, so a new account and its identity are committed
 * or rolled back together. Creation measures the metadata before it touches the database, and the
 * same check is exported for use elsewhere.
 */
import type { Transaction } from '@electric-sql/pglite'
import { HttpError } from '../http/httpTypes'

/** The limit keeps access tokens short. They contain the account's metadata and are sent with every request. */
const MAX_METADATA_LENGTH = 4000

/** A user in the format of the client library. */
export type User = {
  id: string
  email: string
  phone: string
  app_metadata: Record<string, unknown>
  user_metadata: Record<string, unknown>
}

/**
 * Builds the whole user as one JSON value, so reading an account takes a single query. `json_agg`
 * gives null for an account without identities, which `coalesce` turns into an empty list.
 */
const userQuery = `
  select json_build_object(
    'id', u.id, 'aud', 'authenticated', 'role', 'authenticated',
    'email', coalesce(u.email, ''), 'phone', coalesce(u.phone, ''),
    'email_confirmed_at', u.email_confirmed_at, 'phone_confirmed_at', u.phone_confirmed_at,
    'confirmed_at', coalesce(u.email_confirmed_at, u.phone_confirmed_at), 'last_sign_in_at', u.last_sign_in_at,
    'app_metadata', u.raw_app_meta_data, 'user_metadata', u.raw_user_meta_data,
    'identities', (select coalesce(json_agg(json_build_object(
        'identity_id', i.id, 'id', i.provider_id, 'user_id', i.user_id, 'identity_data', i.identity_data,
        'provider', i.provider, 'created_at', i.created_at, 'updated_at', i.updated_at)), '[]')
      from auth.identities i where i.user_id = u.id),
    'created_at', u.created_at, 'updated_at', u.updated_at, 'is_anonymous', false) as "user"
  from auth.users u where u.id = $1`

export async function readUser(tx: Transaction, userId: string): Promise<User> {
  const { rows } = await tx.query<{ user: User }>(userQuery, [userId])
  if (!rows[0]) throw new HttpError(403, 'session_not_found', 'This account is gone.')
  return rows[0].user
}

export async function addUser(
  tx: Transaction,
  user: { provider: string; email?: string; phone?: string; password?: string; confirmed: boolean; data: object },
): Promise<string> {
  ensureShortMetadata(user.data)
  // A confirmed account gets a confirmation time just for the contact it has. With an e-mail
  // address and no phone number, `phone_confirmed_at` stays null.
  const { rows } = await tx.query<{ id: string }>(
    `insert into auth.users (email, phone, encrypted_password, raw_user_meta_data, raw_app_meta_data,
      email_confirmed_at, phone_confirmed_at)
    values ($1::text, $2::text, $3, $4, $5, case when $6 and $1 is not null then public.app_now() end,
      case when $6 and $2 is not null then public.app_now() end)
    on conflict do nothing returning id`,
    [
      user.email ?? null,
      user.phone ?? null,
      user.password ?? null,
      JSON.stringify(user.data),
      JSON.stringify({ provider: user.provider, providers: [user.provider] }),
      user.confirmed,
    ],
  )
  // After a conflict with an existing row, `do nothing` returns no row, so a missing id means that
  // the account is taken.
  const id = rows[0]?.id
  if (!id) throw new HttpError(422, 'user_already_exists', 'User already registered')
  // Only a provider confirms the name and the photo. Anybody can sign up with somebody else's e-mail address.
  const confirmedData = user.provider === 'email' ? {} : user.data
  // `sub` and `email` come after the spread, so they win over entries of the same name in the
  // provider's data.
  await tx.query(
    'insert into auth.identities (user_id, provider, provider_id, identity_data) values ($1, $2, $3, $4)',
    [id, user.provider, user.email ?? user.phone, JSON.stringify({ ...confirmedData, sub: id, email: user.email })],
  )
  return id
}

export function ensureShortMetadata(details: object) {
  // Measures the JSON text, so quotes and braces count as well. A length of exactly 4000 passes,
  // 4001 does not.
  if (JSON.stringify(details).length > MAX_METADATA_LENGTH)
    throw new HttpError(422, 'validation_failed', 'That is more than an account can hold.')
}
