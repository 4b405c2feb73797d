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
    const code = await codes.createLinkCode(tx, 'confirmation', id, parseCodeChallenge(body))
    sendLink(outbox, email, 'Confirm your e-mail', 'Confirm this address', request, code, '/backend/auth/v1/verify')
    return json(200, await readUser(tx, id))
  })
}

/** Opens a link from an e-mail, and redirects to the page that the link is for. */
export async function openEmailLink(accounts: AuthContext, request: Request): Promise<HttpResponse> {
  return request.query.get('type') === 'recovery'
    ? openRecoveryLink(accounts, request)
    : confirmEmail(accounts, request)
}

async function confirmEmail({ database, codes }: AuthContext, request: Request): Promise<HttpResponse> {
  const linkCode = request.query.get('code') ?? ''
  const code = await database.runAs(owner, (tx) => codes.confirmEmail(tx, linkCode))
  return redirectBack(parseRedirectUrl(request), code ? { code } : EXPIRED_LINK)
}

/** Signs in, so that the page can set a new password. The session is passed to the page in the URL's fragment. */
async function openRecoveryLink({ database, sessions, codes }: AuthContext, request: Request): Promise<HttpResponse> {
  const page = parseRedirectUrl(request)
  const code = request.query.get('code') ?? ''
  const session = await database
    .runAs(owner, async (tx) => sessions.start(tx, (await codes.redeemLink(tx, code)).userId, 'recovery'))
    .catch((error) => {
      if (error instanceof HttpError) return undefined
      throw error
    })
  if (!session) return redirectBack(page, EXPIRED_LINK)
  const { access_token, refresh_token } = session
  page.hash = new URLSearchParams({ access_token, refresh_token, type: 'recovery' }).toString()
  return redirectBack(page, {})
}

export async function sendRecovery(
  { database, codes, outbox, limits }: AuthContext,
  request: Request,
): Promise<HttpResponse> {
  const body = readFields(request)
  const { email } = body
  ensureIpQuota(limits, request)
  ensureMailQuota(limits, request, email)
  await database.runAs(owner, async (tx) => {
    const { rows } = await tx.query<{ id: string }>('select id from auth.users where email = $1', [email])
    if (!rows[0]) return
    const text = 'Choose a new password'
    if (body.code_challenge) {
      const code = await codes.createLinkCode(tx, 'recovery', rows[0].id, parseCodeChallenge(body))
      return sendLink(outbox, email, text, text, request, code)
    }
    const code = await codes.createLinkCode(tx, 'recovery', rows[0].id)
    sendLink(outbox, email, text, text, request, code, '/backend/auth/v1/verify?type=recovery')
  })
  return json(200, {})
}

/**
 * Sends an e-mail with a link that contains the code. The link opens `path` on this server. Without a `path`, it opens
 * a page of the game, which then redeems the code.
 */
function sendLink(
  outbox: Outbox,
  email: string,
  subject: string,
  text: string,
  request: Request,
  code: string,
  path?: string,
) {
  const page = parseRedirectUrl({ ...request, origin: request.safeOrigin })
  const link = path ? new URL(path, request.safeOrigin) : page
  if (path) link.searchParams.set('redirect_to', page.href)
  link.searchParams.set('code', code)
  outbox.send({ to: email, subject, text, link: link.href })
}
