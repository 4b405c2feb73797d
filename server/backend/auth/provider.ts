import { fallback, parse } from 'valibot'
import { type Answer, Refusal, type Request } from '../http/exchange'
import { owner } from '../openDatabase'
import { demandAccountAllowance } from './accountLimits'
import type { Accounts } from './accounts'
import { consentPage } from './consentPage'
import { challengeOf, Email } from './fields'
import { goBack, refusedBy, returnAddress } from './returnAddress'
import { addUser } from './users'

const PROVIDERS = ['google', 'facebook']

export async function askConsent(_accounts: Accounts, request: Request): Promise<Answer> {
  const provider = request.query.get('provider') ?? ''
  const back = returnAddress(request)
  if (!PROVIDERS.includes(provider)) return goBack(back, refusedBy('validation_failed', 'Unsupported provider'))
  const cancelled = goBack(back, refusedBy('access_denied', 'Sign-in was cancelled.')).headers?.location ?? ''
  return {
    status: 200,
    headers: { 'content-type': 'text/html; charset=utf-8', 'referrer-policy': 'same-origin' },
    body: consentPage(provider, Object.fromEntries(request.query), cancelled),
  }
}

export async function signInByProvider({ database, codes, limits }: Accounts, request: Request): Promise<Answer> {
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
    demandAccountAllowance(limits, request)
    const code = await database.as(owner, async (tx) => {
      const { rows } = await tx.query<{ user_id: string }>(
        'select user_id from auth.identities where provider = $1 and provider_id = $2',
        [provider, email],
      )
      const data = { name, full_name: name, email }
      // The e-mail address is not verified, so it never opens an account that was created in another way.
      const id = rows[0]?.user_id ?? (await addUser(tx, { provider, email, confirmed: true, data }))
      return codes.forLink(tx, 'oauth', id, challenge)
    })
    return goBack(back, { code })
  } catch (thrown) {
    if (thrown instanceof Refusal) return goBack(back, refusedBy(thrown.code, thrown.message))
    throw thrown
  }
}
