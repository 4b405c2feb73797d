/*
 * Signs players in with a code for their phone number. One request puts a code into the outbox,
 * and the next one redeems it, starts a session and creates the account if the number has none.
 * Both bring the number into the same form first, because the code, the account and the count of
 * guesses are all looked up by it.
 */
import { HttpError, type HttpResponse, json, type Request } from '../http/httpTypes'
import { owner } from '../openDatabase'
import { ensureIpQuota, ensureTextQuota, rateLimitError } from './accountLimits'
import type { AuthContext } from './authContext'
import { phoneCodeError } from './codes'
import { readFields } from './fields'
import { addUser } from './users'

export async function sendPhoneCode({ codes, outbox, limits }: AuthContext, request: Request): Promise<HttpResponse> {
  const phone = parsePhoneNumber(readFields(request).phone)
  const { ip } = request
  if (limits.phoneCodesByIp.isExhausted(ip)) throw rateLimitError('over_request_rate_limit')
  ensureTextQuota(limits, request, phone)
  // Counted only after both checks, so a request that fails one of them does not add to this
  // count.
  limits.phoneCodesByIp.add(ip)
  // A new code comes with a fresh set of guesses for this IP address and number.
  limits.phoneGuesses.forget(`${ip} ${phone}`)
  const code = await codes.forPhone(phone)
  outbox.send({ to: `+${phone}`, subject: 'Your sign-in code', text: `Your code is ${code}.`, code })
  return json(200, {})
}

export async function signInByPhone(
  { database, sessions, codes, limits }: AuthContext,
  request: Request,
): Promise<HttpResponse> {
  const body = readFields(request)
  const phone = parsePhoneNumber(body.phone)
  const guesser = `${request.ip} ${phone}`
  ensureIpQuota(limits, request)
  if (limits.phoneGuesses.isExhausted(guesser)) throw phoneCodeError()
  // Counted before the code is checked. Otherwise, requests sent in parallel could all pass the
  // check above before the first one counts. A wrong code throws below, so its guess stays
  // counted.
  limits.phoneGuesses.add(guesser)
  await codes.redeemPhone(phone, body.token.trim())
  limits.phoneGuesses.forget(guesser)
  return database.runAs(owner, async (tx) => {
    const { rows } = await tx.query<{ id: string }>('select id from auth.users where phone = $1', [phone])
    // The code has been redeemed at this point, so the number of a new account counts as
    // confirmed.
    const id = rows[0]?.id ?? (await addUser(tx, { provider: 'phone', phone, confirmed: true, data: {} }))
    return json(200, await sessions.start(tx, id, 'otp'))
  })
}

/** Accepts international numbers, with or without spaces. Hosted backends reject all other formats. */
function parsePhoneNumber(input: string): string {
  // "+1 555 0100" becomes "15550100", which has the minimum of 8 digits. The plus sign is only
  // removed at the very start, so a space before it makes the number invalid.
  const phone = input.replace(/^\+/, '').replaceAll(' ', '')
  if (!/^[1-9]\d{7,14}$/.test(phone))
    throw new HttpError(400, 'validation_failed', 'Invalid phone number format (E.164 required)')
  return phone
}
