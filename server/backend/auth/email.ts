import { randomUUID } from 'node:crypto'
import { HttpError, type HttpResponse, json, type Request } from '../http/httpTypes'
import { owner } from '../openDatabase'
import { ensureAccountQuota, ensureIpQuota, ensureMailQuota } from './accountLimits'
import type { AuthContext } from './authContext'
import { parseCodeChallenge, readFields } from './fields'
import type { Outbox } from './outbox'
import { ensureValidPassword, hashPassword } from './passwords'
import { oauthErrorParams, parseRedirectUrl, redirectBack } from './redirectUrl'
import { addUser, readUser } from './users'

const EXPIRED_LINK = oauthErrorParams('otp_expired', 'Email link is invalid or has expired')

export async function signUp(accounts: AuthContext, request: Request): Promise<HttpResponse> {
  const { database, sessions, codes, outbox, limits, confirmsEmails } = accounts
  const { email, password, data, ...body } = readFields(request)
  if (!/^[^\s@]+@[^\s@]+$/.test(email)) throw new HttpError(400, 'validation_failed', 'That is not an e-mail address.')
  ensureValidPassword(password)
  ensureAccountQuota(limits, request)
  if (confirmsEmails) ensureMailQuota(limits, request, email)
  const hash = await hashPassword(password)
  return database.runAs(owner, async (tx) => {
    const addAccount = () => addUser(tx, { provider: 'email', email, password: hash, confirmed: !confirmsEmails, data })
    if (!confirmsEmails) return json(200, await sessions.start(tx, await addAccount(), 'password'))
    const { rows } = await tx.query<{ id: string; is_confirmed: boolean }>(
      'select id, email_confirmed_at is not null as is_confirmed from auth.users where email = $1',
      [email],
    )
    // Like hosted backends, the response does not say that the address has an account already. Only the empty list of
    // identities shows it.
    if (rows[0]?.is_confirmed) return json(200, { id: randomUUID(), email, user_metadata: data, identities: [] })
    const id = rows[0]?.id ?? (await addAccount())
    // Only the links of earlier versions need the challenge. A page that replaces an expired link sends none.
    const challenge = body.code_challenge ? parseCodeChallenge(body) : undefined
    const code = await codes.createLinkCode(tx, 'confirmation', id, challenge)
    sendLink(outbox, request, { email, subject: 'Confirm your e-mail', type: 'signup', code })
    return json(200, await readUser(tx, id))
  })
}

/** The `type` of a link tells the page what the e-mail is for, as on hosted backends. */
const CODE_KINDS = { signup: 'confirmation', recovery: 'recovery' } as const

/** Signs in with the code of an e-mail, after the player has pressed the button on the page that the link opens. */
export async function signInByEmail(
  { database, sessions, codes }: AuthContext,
  request: Request,
): Promise<HttpResponse> {
  const { token_hash, type } = readFields(request)
  if (type !== 'signup' && type !== 'recovery') throw new HttpError(400, 'validation_failed', 'That type is not known.')
  return database.runAs(owner, async (tx) => {
    const { userId } = await codes.redeemEmailCode(tx, CODE_KINDS[type], token_hash)
    return json(200, await sessions.start(tx, userId, 'otp'))
  })
}

/**
 * Opens a link that redeems its code at once, and redirects to a page. Hosted backends send such links until the operator
 * changes the e-mail templates, and so did earlier versions of this one.
 */
export async function openEmailLink(
  { database, sessions, codes }: AuthContext,
  request: Request,
): Promise<HttpResponse> {
  const page = parseRedirectUrl(request)
  const code = request.query.get('code') ?? ''
  const isRecovery = request.query.get('type') === 'recovery'
  try {
    return await database.runAs(owner, async (tx) => {
      const { userId, challenge } = await codes.redeemEmailCode(tx, isRecovery ? 'recovery' : 'confirmation', code)
      // After a sign-up, only the browser that has signed up is signed in.
      if (!isRecovery) return redirectBack(page, { code: await codes.createLinkCode(tx, 'oauth', userId, challenge) })
      const { access_token, refresh_token } = await sessions.start(tx, userId, 'recovery')
      page.hash = new URLSearchParams({ access_token, refresh_token, type: 'recovery' }).toString()
      return redirectBack(page, {})
    })
  } catch (error) {
    if (error instanceof HttpError) return redirectBack(page, EXPIRED_LINK)
    throw error
  }
}

export async function sendRecovery(
  { database, codes, outbox, limits }: AuthContext,
  request: Request,
): Promise<HttpResponse> {
  const { email } = readFields(request)
  ensureIpQuota(limits, request)
  ensureMailQuota(limits, request, email)
  await database.runAs(owner, async (tx) => {
    const { rows } = await tx.query<{ id: string }>('select id from auth.users where email = $1', [email])
    if (!rows[0]) return
    const code = await codes.createLinkCode(tx, 'recovery', rows[0].id)
    sendLink(outbox, request, { email, subject: 'Choose a new password', type: 'recovery', code })
  })
  return json(200, {})
}

/**
 * Sends an e-mail with a link to a page of the game. Mail scanners open links, and some run the scripts of the page, so
 * the code is only redeemed when the player presses a button there.
 */
function sendLink(
  outbox: Outbox,
  request: Request,
  { email, subject, type, code }: { email: string; subject: string; type: keyof typeof CODE_KINDS; code: string },
) {
  const page = parseRedirectUrl({ ...request, origin: request.safeOrigin })
  page.hash = new URLSearchParams({ token_hash: code, type, email }).toString()
  outbox.send({ to: email, subject, text: subject, link: page.href })
}
