import { createIpRateLimiter } from '../../rateLimits'
import { HttpError, type Request } from '../http/httpTypes'
import { createAttemptCounter, createAttemptQuota } from './attemptQuota'

const MINUTE = 60_000
/**
 * New accounts per IP address: enough for a large event at which all players share one address, too few for a script.
 */
const NEW_ACCOUNT_RATE = { perSecond: 500 / 3600, burst: 500 }
/**
 * Password resets and phone codes per IP address. The limits per account are not sufficient, because only the newest
 * 10,000 accounts are counted.
 */
const RESET_AND_CODE_RATE = { perSecond: 100 / 3600, burst: 100 }

/**
 * Returns the number of e-mails per hour, and also of text messages. Hosted backends have the same limit for all players
 * together until the operator raises it, but no limit per sender. The browser tests raise these limits, because all of
 * them use the same server, and may be repeated.
 */
function messagesPerHour() {
  const raised = Number(process.env.MESSAGES_PER_HOUR)
  return raised > 0
    ? { bySender: raised, inAll: raised, phoneCodes: raised }
    : { bySender: 20, inAll: 30, phoneCodes: 10 }
}

export const rateLimitError = (code: string, message = 'Request rate limit reached') =>
  new HttpError(429, code, message)

/** Rate limits for signing up, signing in, password resets and phone codes. */
export function createAccountLimits(now: () => number) {
  const { phoneCodes, ...messages } = messagesPerHour()
  return {
    now,
    failedSignIns: createAttemptQuota({ bySender: 10, inAll: 100, withinMs: 5 * MINUTE }, now),
    emailQuota: createAttemptQuota({ bySender: 5, inAll: 15, withinMs: 60 * MINUTE }, now),
    phoneCodeQuota: createAttemptQuota({ bySender: 3, inAll: 9, withinMs: 10 * MINUTE }, now),
    messages: createAttemptQuota({ ...messages, withinMs: 60 * MINUTE }, now),
    phoneCodesByIp: createAttemptCounter(phoneCodes, 60 * MINUTE, now),
    /**
     * Attempts to enter a phone code, per sender. The code allows more in total, so that a stranger cannot invalidate
     * it before its owner has entered it.
     */
    phoneGuesses: createAttemptCounter(5, 5 * MINUTE, now),
    resetAndCodeLimiter: createIpRateLimiter(RESET_AND_CODE_RATE),
    newAccountLimiter: createIpRateLimiter(NEW_ACCOUNT_RATE),
  }
}

export type AccountLimits = ReturnType<typeof createAccountLimits>

export function ensureMailQuota({ emailQuota, messages }: AccountLimits, { ip }: Request, email: string) {
  if (!emailQuota.take(ip, email) || !messages.take(ip, 'email'))
    throw rateLimitError('over_email_send_rate_limit', 'email rate limit exceeded')
}

export function ensureTextQuota({ phoneCodeQuota, messages }: AccountLimits, { ip }: Request, phone: string) {
  if (!phoneCodeQuota.take(ip, phone) || !messages.take(ip, 'text')) throw rateLimitError('over_sms_send_rate_limit')
}

export function ensureIpQuota({ resetAndCodeLimiter, now }: AccountLimits, { ip }: Request) {
  if (!resetAndCodeLimiter(ip, now()).take(now())) throw rateLimitError('over_request_rate_limit')
}

export function ensureAccountQuota({ newAccountLimiter, now }: AccountLimits, { ip }: Request) {
  if (!newAccountLimiter(ip, now()).take(now())) throw rateLimitError('over_request_rate_limit')
}
