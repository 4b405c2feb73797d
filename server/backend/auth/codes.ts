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

/** Replaces the code challenge of a link that works in every browser. */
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
     * Redeems the code of an e-mail. Every browser can do so, because only the owner of the address has received the
     * code. This also confirms the address, and ends all other links for its confirmation.
     */
    async redeemEmailCode(tx: Transaction, kind: 'confirmation' | 'recovery', code: string) {
      const { rows } = await tx.query<{ user_id: string; code_challenge: string }>(
        `delete from auth.one_time_codes where code_hash = $1 and kind = $2 and expires_at > public.app_now()
        returning user_id, code_challenge`,
        [tokens.hash(code), kind],
      )
      if (!rows[0]) throw new HttpError(403, 'otp_expired', 'Email link is invalid or has expired')
      const { user_id: userId, code_challenge: challenge } = rows[0]
      await tx.query(
        'update auth.users set email_confirmed_at = coalesce(email_confirmed_at, public.app_now()) where id = $1',
        [userId],
      )
      await tx.query(`delete from auth.one_time_codes where user_id = $1 and kind = 'confirmation'`, [userId])
      return { userId, challenge }
    },

    /** Redeems the code in a page's URL. The verifier proves that this browser has started the sign-in. */
    async redeemLink(tx: Transaction, code: string, verifier: string): Promise<{ userId: string; kind: LinkKind }> {
      const challenges = [`s256:${createHash('sha256').update(verifier).digest('base64url')}`, `plain:${verifier}`]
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
