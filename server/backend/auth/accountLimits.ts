import { createAddressAllowances } from '../../rateLimits'
import { Refusal, type Request } from '../http/exchange'
import { createShares, createTryCounter } from './tryCounter'

const MINUTE = 60_000
/** Each network address may open accounts for a full hall, and no more than a script could use. */
const NEW_ACCOUNTS = { perSecond: 500 / 3600, burst: 500 }
/** Each network address may ask for so many, whoever they are about: the counters remember only so many people. */
const RESETS_AND_CODES = { perSecond: 100 / 3600, burst: 100 }

export const tooMany = (code: string) => new Refusal(429, code, 'Request rate limit reached')

/** What strangers may ask for before they are told to wait. */
export function createAccountLimits(now: () => number) {
  return {
    now,
    failedSignIns: createShares({ bySender: 10, inAll: 100, withinMs: 5 * MINUTE }, now),
    mails: createShares({ bySender: 5, inAll: 15, withinMs: 60 * MINUTE }, now),
    phoneCodes: createShares({ bySender: 3, inAll: 9, withinMs: 10 * MINUTE }, now),
    phoneCodesFrom: createTryCounter(10, 60 * MINUTE, now),
    /** A sender has fewer guesses than a code bears: a stranger's must not burn it before its owner has typed it. */
    phoneGuesses: createTryCounter(5, 5 * MINUTE, now),
    resetsAndCodesFrom: createAddressAllowances(RESETS_AND_CODES),
    newAccountsFrom: createAddressAllowances(NEW_ACCOUNTS),
  }
}

export type AccountLimits = ReturnType<typeof createAccountLimits>

export function demandMailAllowance({ mails }: AccountLimits, { networkAddress }: Request, email: string) {
  if (!mails.take(networkAddress, email)) throw tooMany('over_email_send_rate_limit')
}

export function demandAllowanceOfAddress({ resetsAndCodesFrom, now }: AccountLimits, { networkAddress }: Request) {
  if (!resetsAndCodesFrom(networkAddress, now()).take(now())) throw tooMany('over_request_rate_limit')
}

export function demandAccountAllowance({ newAccountsFrom, now }: AccountLimits, { networkAddress }: Request) {
  if (!newAccountsFrom(networkAddress, now()).take(now())) throw tooMany('over_request_rate_limit')
}
