/*
 * Stands in for the sign-in pages of the two providers: it shows a consent page, and then handles
 * the form with the name and e-mail that the player enters. Provider, redirect URL and code
 * challenge are read from the query, and only name and e-mail from the form. A successful sign-in
 * does not start a session here. It returns to the page with a code that is bound to the
 * challenge.
 */
import { fallback, parse } from 'valibot'
import { HttpError, type HttpResponse, type Request } from '../http/httpTypes'
import { owner } from '../openDatabase'
import { ensureAccountQuota } from './accountLimits'
import type { AuthContext } from './authContext'
import { consentPage } from './consentPage'
import { Email, parseCodeChallenge } from './fields'
import { oauthErrorParams, parseRedirectUrl, redirectBack } from './redirectUrl'
import { addUser } from './users'

const PROVIDERS = ['google', 'facebook']

export async function showConsentPage(_accounts: AuthContext, request: Request): Promise<HttpResponse> {
  const provider = request.query.get('provider') ?? ''
  const redirectUrl = parseRedirectUrl(request)
  if (!PROVIDERS.includes(provider))
    return redirectBack(redirectUrl, oauthErrorParams('validation_failed', 'Unsupported provider'))
  // Cancelling is an ordinary link back to the page, with the error already among its parameters.
  // The empty string only satisfies the type, as redirectBack sets a location each time.
  const cancelUrl =
    redirectBack(redirectUrl, oauthErrorParams('access_denied', 'Sign-in was cancelled.')).headers?.location ?? ''
  return {
    status: 200,
    headers: { 'content-type': 'text/html; charset=utf-8', 'referrer-policy': 'same-origin' },
    body: consentPage(provider, Object.fromEntries(request.query), cancelUrl),
  }
}

export async function signInByProvider(
  { database, codes, limits }: AuthContext,
  request: Request,
): Promise<HttpResponse> {
  const form = new URLSearchParams(request.body.toString('utf8'))
  const redirectUrl = parseRedirectUrl(request)
  const provider = request.query.get('provider') ?? ''
  const email = parse(fallback(Email, ''), form.get('email'))
  const name = (form.get('name') ?? '').trim().slice(0, 60)
  if (!PROVIDERS.includes(provider) || !email.includes('@') || !name)
    return redirectBack(redirectUrl, oauthErrorParams('validation_failed', 'A name and an e-mail are needed.'))
  // This runs outside the try block, so a missing or overlong challenge is thrown to the caller
  // instead of being sent to the page as a redirect.
  const challenge = parseCodeChallenge({
    code_challenge: request.query.get('code_challenge') ?? '',
    code_challenge_method: request.query.get('code_challenge_method') ?? '',
  })
  try {
    ensureAccountQuota(limits, request)
    const code = await database.runAs(owner, async (tx) => {
      const { rows } = await tx.query<{ user_id: string }>(
        'select user_id from auth.identities where provider = $1 and provider_id = $2',
        [provider, email],
      )
      const data = { name, full_name: name, email }
      // Somebody else may have signed up with this address without confirming it. As on hosted backends, that account is
      // deleted, and the owner's new account takes over its date.
      const { rows: unconfirmed } = await tx.query<{ created_at: string }>(
        'delete from auth.users where email = $1 and email_confirmed_at is null returning created_at::text',
        [email],
      )
      // An existing account is used only if it was created with this provider. The e-mail address is not verified, so
      // it must not give access to any other account.
      const id = rows[0]?.user_id ?? (await addUser(tx, { provider, email, confirmed: true, data }))
      // Only a newly added account takes over the date. One that was found by its identity keeps
      // its own.
      if (unconfirmed[0] && !rows[0])
        await tx.query('update auth.users set created_at = $1 where id = $2', [unconfirmed[0].created_at, id])
      // Created in the same transaction as the account, so the code and the account it refers to
      // are stored together.
      return codes.createLinkCode(tx, 'oauth', id, challenge)
    })
    return redirectBack(redirectUrl, { code })
  } catch (thrown) {
    // An exhausted quota, for example, reaches the page as error parameters. Unexpected errors,
    // such as a failed query, are passed on.
    if (thrown instanceof HttpError) return redirectBack(redirectUrl, oauthErrorParams(thrown.code, thrown.message))
    throw thrown
  }
}
