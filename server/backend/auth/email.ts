import { type Answer, json, Refusal, type Request } from '../http/exchange'
import { owner } from '../openDatabase'
import { demandAccountAllowance, demandAllowanceOfAddress, demandMailAllowance } from './accountLimits'
import type { Accounts } from './accounts'
import { challengeOf, readFields } from './fields'
import type { Outbox } from './outbox'
import { demandGoodPassword, hashPassword } from './passwords'
import { goBack, refusedBy, returnAddress } from './returnAddress'
import { addUser, readUser } from './users'

export async function signUp(accounts: Accounts, request: Request): Promise<Answer> {
  const { database, sessions, codes, outbox, limits, confirmsAddresses } = accounts
  const { email, password, data, ...body } = readFields(request)
  if (!/^[^\s@]+@[^\s@]+$/.test(email)) throw new Refusal(400, 'validation_failed', 'That is not an e-mail address.')
  demandGoodPassword(password)
  demandAccountAllowance(limits, request)
  if (confirmsAddresses) demandMailAllowance(limits, request, email)
  const hash = await hashPassword(password)
  return database.as(owner, async (tx) => {
    const confirmed = !confirmsAddresses
    const id = await addUser(tx, { provider: 'email', email, password: hash, confirmed, data })
    if (confirmed) return json(200, await sessions.start(tx, id, 'password'))
    const code = await codes.forLink(tx, 'confirmation', id, challengeOf(body))
    mail(outbox, email, 'Confirm your e-mail', 'Confirm this address', request, code, '/backend/auth/v1/verify')
    return json(200, await readUser(tx, id))
  })
}

export async function confirmAddress({ database, codes }: Accounts, request: Request): Promise<Answer> {
  const code = request.query.get('code') ?? ''
  const isConfirmed = await database.as(owner, (tx) => codes.confirmAddress(tx, code))
  const answer = isConfirmed ? { code } : refusedBy('otp_expired', 'Email link is invalid or has expired')
  return goBack(returnAddress(request), answer)
}

export async function sendRecovery({ database, codes, outbox, limits }: Accounts, request: Request): Promise<Answer> {
  const body = readFields(request)
  const { email } = body
  demandAllowanceOfAddress(limits, request)
  demandMailAllowance(limits, request, email)
  await database.as(owner, async (tx) => {
    const { rows } = await tx.query<{ id: string }>('select id from auth.users where email = $1', [email])
    if (!rows[0]) return
    const code = await codes.forLink(tx, 'recovery', rows[0].id, challengeOf(body))
    mail(outbox, email, 'Choose a new password', 'Choose a new password', request, code)
  })
  return json(200, {})
}

/** Without a `path`, the link leads to the page itself, which redeems the code. */
function mail(
  outbox: Outbox,
  email: string,
  subject: string,
  words: string,
  request: Request,
  code: string,
  path?: string,
) {
  const page = returnAddress({ ...request, origin: request.safeOrigin })
  const link = path ? new URL(path, request.safeOrigin) : page
  if (path) link.searchParams.set('redirect_to', page.href)
  link.searchParams.set('code', code)
  outbox.send({ to: email, subject, text: words, link: link.href })
}
