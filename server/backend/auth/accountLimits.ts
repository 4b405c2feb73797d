import { createAddressAllowances } from '../../rateLimits'
import { Refusal, type Request } from '../http/exchange'
import { createShares, createTryCounter } from './tryCounter'

const MINUTE = 60_000
/** Enough for a large event behind one IP address, too few for a script. */
const NEW_ACCOUNTS = { perSecond: 500 / 3600, burst: 500 }
/** Per IP address, for all accounts together: the counters per account only remember the newest 10,000 accounts. */
const RESETS_AND_CODES = { perSecond: 100 / 3600, burst: 100 }

export const tooMany = (code: string) => new Refusal(429, code, 'Request rate limit reached')

/** Rate limits for signing up, signing in, password resets and phone codes. */
export function createAccountLimits(now: () => number) {
  return {
    now,
    failedSignIns: createShares({ bySender: 10, inAll: 100, withinMs: 5 * MINUTE }, now),
    mails: createShares({ bySender: 5, inAll: 15, withinMs: 60 * MINUTE }, now),
    phoneCodes: createShares({ bySender: 3, inAll: 9, withinMs: 10 * MINUTE }, now),
    phoneCodesFrom: createTryCounter(10, 60 * MINUTE, now),
    /**
     * Fewer attempts per sender than a code allows in total, so that a stranger cannot invalidate a code before its
     * owner has entered it.
     */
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
