import { createHash, randomInt } from 'node:crypto'
import type { Transaction } from '@electric-sql/pglite'
import { HttpError } from '../http/httpTypes'
import { type Database, owner } from '../openDatabase'
import type { Tokens } from './tokens'

type LinkKind = 'oauth' | 'confirmation' | 'recovery'

const LINK_MINUTES = { oauth: 5, confirmation: 24 * 60, recovery: 60 }
const PHONE_CODE_MINUTES = 5
/** Wrong attempts per phone code, from all senders together. Each IP address may make half of them. */
const MAX_WRONG_ATTEMPTS = 10

/**
 * Wrong and expired codes have the same error, as on hosted backends. Pages know the age of the code and decide which
 * error to show.
 */
export const phoneCodeError = () => new HttpError(403, 'otp_expired', 'Token has expired or is invalid')

/** Replaces the code challenge of a link that also works in another browser than the one that requested it. */
const NO_CHALLENGE = 'none'

/** Creates and redeems one-time codes: those in redirect URLs and e-mail links, and those sent by text message. */
export function createCodes(database: Database, tokens: Tokens) {
  const phoneHash = (phone: string, code: string) => tokens.hash(`phone:${phone}:${code}`)

  return {
    async createLinkCode(tx: Transaction, kind: LinkKind, userId: string, challenge = NO_CHALLENGE): Promise<string> {
      const code = tokens.newSecret()
      await tx.query('delete from auth.one_time_codes where expires_at < public.app_now()')
      await tx.query(
        `insert into auth.one_time_codes (code_hash, kind, user_id, code_challenge, expires_at)
        values ($1, $2, $3, $4, public.app_now() + $5 * interval '1 minute')`,
        [tokens.hash(code), kind, userId, challenge, LINK_MINUTES[kind]],
      )
      return code
    },

    /**
     * Confirms the e-mail address of an account without signing in, because e-mails are often opened on another device.
     * Returns a code that signs in the browser that requested the link, or `undefined` if the link has expired or was
     * opened before.
     */
    async confirmEmail(tx: Transaction, code: string): Promise<string | undefined> {
      const { rows } = await tx.query<{ id: string; code_challenge: string }>(
        `with opened as (
          delete from auth.one_time_codes
          where code_hash = $1 and kind = 'confirmation' and expires_at > public.app_now()
          returning user_id, code_challenge)
        update auth.users u set email_confirmed_at = coalesce(u.email_confirmed_at, public.app_now())
        from opened where opened.user_id = u.id
        returning u.id, opened.code_challenge`,
        [tokens.hash(code)],
      )
      return rows[0] && this.createLinkCode(tx, 'oauth', rows[0].id, rows[0].code_challenge)
    },

    /**
     * Redeems the code of a link. The verifier proves that the request comes from the browser that requested the link.
     * Without a verifier, only codes without a challenge are accepted.
     */
    async redeemLink(tx: Transaction, code: string, verifier?: string): Promise<{ userId: string; kind: LinkKind }> {
      const hashed = verifier && createHash('sha256').update(verifier).digest('base64url')
      const challenges = verifier === undefined ? [NO_CHALLENGE] : [`s256:${hashed}`, `plain:${verifier}`]
      const { rows } = await tx.query<{ user_id: string; kind: LinkKind }>(
        `delete from auth.one_time_codes
        where code_hash = $1 and kind <> 'phone' and expires_at > public.app_now()
          and code_challenge = any ($2)
        returning user_id, kind`,
        [tokens.hash(code), challenges],
      )
      const savedCode = rows[0]
      if (!savedCode)
        throw new HttpError(403, 'flow_state_not_found', 'This sign-in link has expired or was used before.')
      return { userId: savedCode.user_id, kind: savedCode.kind }
    },

    async forPhone(phone: string): Promise<string> {
      const code = String(randomInt(1_000_000)).padStart(6, '0')
      await database.runAs(owner, async (tx) => {
        await tx.query(`delete from auth.one_time_codes where phone = $1 or expires_at < public.app_now()`, [phone])
        await tx.query(
          `insert into auth.one_time_codes (code_hash, kind, phone, expires_at)
          values ($1, 'phone', $2, public.app_now() + $3 * interval '1 minute')`,
          [phoneHash(phone, code), phone, PHONE_CODE_MINUTES],
        )
      })
      return code
    },

    async redeemPhone(phone: string, code: string) {
      const isRight = await database.runAs(owner, async (tx) => {
        const { rows } = await tx.query<{ is_right: boolean }>(
          `update auth.one_time_codes set wrong_tries = wrong_tries + 1
          where phone = $1 and expires_at > public.app_now() and wrong_tries < $3
          returning code_hash = $2 as is_right`,
          [phone, phoneHash(phone, code), MAX_WRONG_ATTEMPTS],
        )
        if (rows[0]?.is_right) await tx.query('delete from auth.one_time_codes where phone = $1', [phone])
        return rows[0]?.is_right
      })
      if (!isRight) throw phoneCodeError()
    },
  }
}

export type Codes = ReturnType<typeof createCodes>
