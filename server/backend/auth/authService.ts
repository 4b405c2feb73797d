import type { Transaction } from '@electric-sql/pglite'
import {
  fallback,
  maxLength,
  object,
  optional,
  parse,
  pipe,
  record,
  regex,
  string,
  toLowerCase,
  trim,
  unknown,
} from 'valibot'
import { createAddressAllowances } from '../../rateLimits'
import { type Answer, json, Refusal, type Request, readJson } from '../http/exchange'
import type { Database } from '../openDatabase'
import { type Codes, createCodes, phoneCodeRefusal } from './codes'
import { consentPage } from './consentPage'
import type { Outbox } from './outbox'
import { hashPassword, isPassword } from './passwords'
import { returnAddress } from './returnAddress'
import { readUser, type Sessions } from './sessions'
import type { Tokens } from './tokens'
import { createShares, createTryCounter } from './tryCounter'

const text = optional(fallback(string(), ''), '')
/**
 * The counters remember addresses, so none may be longer than a real one; and a terminal shows them, which control
 * characters would command.
 */
const Email = pipe(string(), maxLength(254), regex(/^\P{Cc}*$/u), trim(), toLowerCase())
const Body = object({
  email: optional(fallback(Email, ''), ''),
  phone: text,
  password: text,
  token: text,
  type: text,
  auth_code: text,
  code_verifier: text,
  refresh_token: text,
  code_challenge: text,
  code_challenge_method: text,
  data: optional(fallback(record(string(), unknown()), {}), {}),
})

const MINUTE = 60_000
export const MIN_PASSWORD = 8
/** In bytes: hosted backends take no more. */
const MAX_PASSWORD = 72
/** They travel in the token of every request. */
const LONGEST_DETAILS = 4000
/** What browsers make of their secret; it is kept until somebody comes back with the code. */
const LONGEST_CHALLENGE = 128
/** For each network address: a full hall, and no more than a script could use. */
const NEW_ACCOUNTS = { perSecond: 500 / 3600, burst: 500 }
/** For each network address, whoever they are about: the counters remember only so many people. */
const RESETS_AND_CODES = { perSecond: 100 / 3600, burst: 100 }
const PROVIDERS = ['google', 'facebook']
const owner = { role: 'owner' } as const
const tooMany = (code: string) => new Refusal(429, code, 'Request rate limit reached')

/** Accounts and sign-in, as the client library asks for them. */
export function createAuthService(parts: {
  database: Database
  tokens: Tokens
  sessions: Sessions
  outbox: Outbox
  now: () => number
  confirmsAddresses: boolean
}) {
  const { database, sessions, outbox, now } = parts
  const codes: Codes = createCodes(database, parts.tokens)
  const failedSignIns = createShares({ bySender: 10, inAll: 100, withinMs: 5 * MINUTE }, now)
  const mails = createShares({ bySender: 5, inAll: 15, withinMs: 60 * MINUTE }, now)
  const phoneCodes = createShares({ bySender: 3, inAll: 9, withinMs: 10 * MINUTE }, now)
  const phoneCodesFrom = createTryCounter(10, 60 * MINUTE, now)
  /** Fewer than a code bears: a stranger's guesses must not burn it before its owner has typed it. */
  const phoneGuesses = createTryCounter(5, 5 * MINUTE, now)
  const resetsAndCodesFrom = createAddressAllowances(RESETS_AND_CODES)
  const newAccountsFrom = createAddressAllowances(NEW_ACCOUNTS)

  async function addUser(
    tx: Transaction,
    user: { provider: string; email?: string; phone?: string; password?: string; confirmed: boolean; data: object },
  ): Promise<string> {
    demandShort(user.data)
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
    const id = rows[0]?.id
    if (!id) throw new Refusal(422, 'user_already_exists', 'User already registered')
    await tx.query(
      'insert into auth.identities (user_id, provider, provider_id, identity_data) values ($1, $2, $3, $4)',
      [id, user.provider, user.email ?? user.phone, JSON.stringify({ ...user.data, sub: id, email: user.email })],
    )
    return id
  }

  /** Without a path the link leads to the page, which takes the code. */
  function mail(email: string, subject: string, words: string, request: Request, code: string, path?: string) {
    const page = returnAddress({ ...request, origin: request.safeOrigin })
    const link = path ? new URL(path, request.safeOrigin) : page
    if (path) link.searchParams.set('redirect_to', page.href)
    link.searchParams.set('code', code)
    outbox.send({ to: email, subject, text: words, link: link.href })
  }

  function demandMailAllowance({ networkAddress }: Request, email: string) {
    if (!mails.take(networkAddress, email)) throw tooMany('over_email_send_rate_limit')
  }

  function demandAllowanceOfAddress({ networkAddress }: Request) {
    if (!resetsAndCodesFrom(networkAddress, now()).take(now())) throw tooMany('over_request_rate_limit')
  }

  function demandAccountAllowance({ networkAddress }: Request) {
    if (!newAccountsFrom(networkAddress, now()).take(now())) throw tooMany('over_request_rate_limit')
  }

  const operations: Record<string, (request: Request) => Promise<Answer>> = {
    'POST /signup': async (request) => {
      const { email, password, data, ...body } = parse(Body, readJson(request))
      if (!/^[^\s@]+@[^\s@]+$/.test(email))
        throw new Refusal(400, 'validation_failed', 'That is not an e-mail address.')
      demandGoodPassword(password)
      demandAccountAllowance(request)
      if (parts.confirmsAddresses) demandMailAllowance(request, email)
      const hash = await hashPassword(password)
      return database.as(owner, async (tx) => {
        const confirmed = !parts.confirmsAddresses
        const id = await addUser(tx, { provider: 'email', email, password: hash, confirmed, data })
        if (confirmed) return json(200, await sessions.start(tx, id, 'password'))
        const code = await codes.forLink(tx, 'confirmation', id, challengeOf(body))
        mail(email, 'Confirm your e-mail', 'Confirm this address', request, code, '/backend/auth/v1/verify')
        return json(200, await readUser(tx, id))
      })
    },

    'GET /verify': async (request) => {
      const code = request.query.get('code') ?? ''
      const isConfirmed = await database.as(owner, (tx) => codes.confirmAddress(tx, code))
      const answer = isConfirmed ? { code } : refusedBy('otp_expired', 'Email link is invalid or has expired')
      return goBack(returnAddress(request), answer)
    },

    'POST /token': async (request) => {
      const body = parse(Body, readJson(request))
      const kind = request.query.get('grant_type')
      if (kind === 'refresh_token') return json(200, await sessions.refresh(body.refresh_token))
      if (kind === 'pkce') {
        return database.as(owner, async (tx) => {
          const { userId, kind } = await codes.redeemLink(tx, body.auth_code, body.code_verifier)
          await tx.query(
            'update auth.users set email_confirmed_at = coalesce(email_confirmed_at, public.app_now()) where id = $1',
            [userId],
          )
          return json(200, await sessions.start(tx, userId, kind))
        })
      }
      if (kind !== 'password') throw new Refusal(400, 'validation_failed', 'That way of signing in is not known.')

      const { email } = body
      // Counted before the slow look at the password, so that guesses sent all at once count as well.
      if (!failedSignIns.take(request.networkAddress, email)) throw tooMany('over_request_rate_limit')
      const { rows } = await database.as(owner, (tx) =>
        tx.query<{ id: string; encrypted_password: string | null; email_confirmed_at: Date | null }>(
          'select id, encrypted_password, email_confirmed_at from auth.users where email = $1',
          [email],
        ),
      )
      const user = rows[0]
      // An unknown address takes as long as a known one.
      const isRight = await isPassword(body.password, user?.encrypted_password ?? `scrypt::${'A'.repeat(43)}`)
      if (!user?.encrypted_password || !isRight)
        throw new Refusal(400, 'invalid_credentials', 'Invalid login credentials')
      failedSignIns.forget(request.networkAddress, email)
      if (!user.email_confirmed_at) throw new Refusal(400, 'email_not_confirmed', 'Email not confirmed')
      return json(200, await database.as(owner, (tx) => sessions.start(tx, user.id, 'password')))
    },

    'GET /authorize': async (request) => {
      const provider = request.query.get('provider') ?? ''
      const back = returnAddress(request)
      if (!PROVIDERS.includes(provider)) return goBack(back, refusedBy('validation_failed', 'Unsupported provider'))
      const cancelled = goBack(back, refusedBy('access_denied', 'Sign-in was cancelled.')).headers?.location ?? ''
      return {
        status: 200,
        headers: { 'content-type': 'text/html; charset=utf-8', 'referrer-policy': 'same-origin' },
        body: consentPage(provider, Object.fromEntries(request.query), cancelled),
      }
    },

    'POST /authorize': async (request) => {
      const form = new URLSearchParams(request.body.toString('utf8'))
      const back = returnAddress(request)
      const provider = request.query.get('provider') ?? ''
      const email = parse(fallback(Email, ''), form.get('email'))
      const name = (form.get('name') ?? '').trim().slice(0, 60)
      if (!PROVIDERS.includes(provider) || !email.includes('@') || !name)
        return goBack(back, refusedBy('validation_failed', 'A name and an e-mail are needed.'))
      const challenge = challengeOf({
        code_challenge: request.query.get('code_challenge') ?? '',
        code_challenge_method: request.query.get('code_challenge_method') ?? '',
      })
      try {
        demandAccountAllowance(request)
        const code = await database.as(owner, async (tx) => {
          const { rows } = await tx.query<{ user_id: string }>(
            'select user_id from auth.identities where provider = $1 and provider_id = $2',
            [provider, email],
          )
          const data = { name, full_name: name, email }
          // Nobody proved to own this address, so it never opens an account that was made in another way.
          const id = rows[0]?.user_id ?? (await addUser(tx, { provider, email, confirmed: true, data }))
          return codes.forLink(tx, 'oauth', id, challenge)
        })
        return goBack(back, { code })
      } catch (thrown) {
        if (thrown instanceof Refusal) return goBack(back, refusedBy(thrown.code, thrown.message))
        throw thrown
      }
    },

    'POST /recover': async (request) => {
      const body = parse(Body, readJson(request))
      const { email } = body
      demandAllowanceOfAddress(request)
      demandMailAllowance(request, email)
      await database.as(owner, async (tx) => {
        const { rows } = await tx.query<{ id: string }>('select id from auth.users where email = $1', [email])
        if (!rows[0]) return
        const code = await codes.forLink(tx, 'recovery', rows[0].id, challengeOf(body))
        mail(email, 'Choose a new password', 'Choose a new password', request, code)
      })
      return json(200, {})
    },

    'POST /otp': async (request) => {
      const phone = phoneDigits(parse(Body, readJson(request)).phone)
      const { networkAddress } = request
      if (phoneCodesFrom.isSpent(networkAddress)) throw tooMany('over_request_rate_limit')
      if (!phoneCodes.take(networkAddress, phone)) throw tooMany('over_sms_send_rate_limit')
      phoneCodesFrom.add(networkAddress)
      phoneGuesses.forget(`${networkAddress} ${phone}`)
      const code = await codes.forPhone(phone)
      outbox.send({ to: `+${phone}`, subject: 'Your sign-in code', text: `Your code is ${code}.`, code })
      return json(200, {})
    },

    'POST /verify': async (request) => {
      const body = parse(Body, readJson(request))
      const phone = phoneDigits(body.phone)
      const guesser = `${request.networkAddress} ${phone}`
      demandAllowanceOfAddress(request)
      if (phoneGuesses.isSpent(guesser)) throw phoneCodeRefusal()
      phoneGuesses.add(guesser)
      await codes.redeemPhone(phone, body.token.trim())
      phoneGuesses.forget(guesser)
      return database.as(owner, async (tx) => {
        const { rows } = await tx.query<{ id: string }>('select id from auth.users where phone = $1', [phone])
        const id = rows[0]?.id ?? (await addUser(tx, { provider: 'phone', phone, confirmed: true, data: {} }))
        return json(200, await sessions.start(tx, id, 'otp'))
      })
    },

    'GET /user': async (request) => {
      const { userId } = signedIn(request)
      return json(200, await database.as(owner, (tx) => readUser(tx, userId)))
    },

    'PUT /user': async (request) => {
      const { userId, sessionId } = signedIn(request)
      const { password, data, email } = parse(Body, readJson(request))
      if (email) throw new Refusal(422, 'validation_failed', 'The e-mail of an account stays as it is.')
      if (password) demandGoodPassword(password)
      const hash = password ? await hashPassword(password) : null
      const user = await database.as(owner, async (tx) => {
        const { user_metadata } = await readUser(tx, userId)
        demandShort({ ...user_metadata, ...data })
        await tx.query(
          `update auth.users set encrypted_password = coalesce($2, encrypted_password),
            raw_user_meta_data = raw_user_meta_data || $3::jsonb, updated_at = public.app_now() where id = $1`,
          [userId, hash, JSON.stringify(data)],
        )
        return readUser(tx, userId)
      })
      // Whoever knew the old password may be why there is a new one.
      if (hash) await sessions.end(userId, sessionId, 'others')
      return json(200, user)
    },

    'POST /logout': async (request) => {
      const { userId, sessionId } = signedIn(request)
      await sessions.end(userId, sessionId, request.query.get('scope') ?? 'global')
      return { status: 204 }
    },
  }

  return async (request: Request): Promise<Answer> => {
    const operation = operations[`${request.method} ${request.path}`]
    if (!operation) throw new Refusal(404, 'not_found', 'The accounts service does not know this address.')
    return operation(request)
  }
}

function demandGoodPassword(password: string) {
  if (password.length < MIN_PASSWORD)
    throw new Refusal(422, 'weak_password', `Password should be at least ${MIN_PASSWORD} characters`)
  if (Buffer.byteLength(password) > MAX_PASSWORD)
    throw new Refusal(400, 'validation_failed', `Password cannot be longer than ${MAX_PASSWORD} characters`)
}

function demandShort(details: object) {
  if (JSON.stringify(details).length > LONGEST_DETAILS)
    throw new Refusal(422, 'validation_failed', 'That is more than an account can hold.')
}

function signedIn({ caller }: Request) {
  if (caller.role !== 'authenticated' || !caller.sessionId)
    throw new Refusal(403, 'session_not_found', 'Auth session missing!')
  return { userId: caller.userId, sessionId: caller.sessionId }
}

/** With its country, and no signs between the digits but blanks: hosted backends take nothing else. */
function phoneDigits(sent: string): string {
  const phone = sent.replace(/^\+/, '').replaceAll(' ', '')
  if (!/^[1-9]\d{7,14}$/.test(phone))
    throw new Refusal(400, 'validation_failed', 'Invalid phone number format (E.164 required)')
  return phone
}

/** Browsers without a secure context send the verifier itself as the challenge. */
function challengeOf(body: { code_challenge: string; code_challenge_method: string }): string {
  if (!body.code_challenge || body.code_challenge.length > LONGEST_CHALLENGE)
    throw new Refusal(400, 'validation_failed', 'A code challenge is needed.')
  return `${body.code_challenge_method.toLowerCase() === 'plain' ? 'plain' : 's256'}:${body.code_challenge}`
}

const refusedBy = (code: string, description: string) => ({
  error: code === 'access_denied' ? code : 'server_error',
  error_code: code,
  error_description: description,
})

function goBack(address: URL, answer: Record<string, string>): Answer {
  const target = new URL(address)
  for (const [name, value] of Object.entries(answer)) target.searchParams.set(name, value)
  return { status: 303, headers: { location: target.href } }
}
