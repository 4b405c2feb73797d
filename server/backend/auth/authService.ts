import { type Answer, Refusal, type Request } from '../http/exchange'
import type { Database } from '../openDatabase'
import { createAccountLimits } from './accountLimits'
import type { Accounts, Operation } from './accounts'
import { createCodes } from './codes'
import { confirmAddress, sendRecovery, signUp } from './email'
import type { Outbox } from './outbox'
import { changeUser, showUser, signOut } from './ownUser'
import { sendPhoneCode, signInByPhone } from './phone'
import { askConsent, signInByProvider } from './provider'
import type { Sessions } from './sessions'
import { signIn } from './signIn'
import type { Tokens } from './tokens'

const OPERATIONS: Record<string, Operation> = {
  'POST /signup': signUp,
  'GET /verify': confirmAddress,
  'POST /token': signIn,
  'GET /authorize': askConsent,
  'POST /authorize': signInByProvider,
  'POST /recover': sendRecovery,
  'POST /otp': sendPhoneCode,
  'POST /verify': signInByPhone,
  'GET /user': showUser,
  'PUT /user': changeUser,
  'POST /logout': signOut,
}

/** Accounts and sign-in, as the client library asks for them. */
export function createAuthService(parts: {
  database: Database
  tokens: Tokens
  sessions: Sessions
  outbox: Outbox
  now: () => number
  confirmsAddresses: boolean
}) {
  const { database, tokens, sessions, outbox, now, confirmsAddresses } = parts
  const codes = createCodes(database, tokens)
  const accounts: Accounts = { database, sessions, codes, outbox, limits: createAccountLimits(now), confirmsAddresses }

  return async (request: Request): Promise<Answer> => {
    const operation = OPERATIONS[`${request.method} ${request.path}`]
    if (!operation) throw new Refusal(404, 'not_found', 'The accounts service does not know this address.')
    return operation(accounts, request)
  }
}
