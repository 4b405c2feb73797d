/*
 * Routes each accounts request to a handler by its method and path. The factory builds one context
 * when it is called, and the function it returns passes that same context to the handler on every
 * request, so codes and limits are shared between requests.
 */
import { HttpError, type HttpResponse, type Request } from '../http/httpTypes'
import type { Database } from '../openDatabase'
import { createAccountLimits } from './accountLimits'
import type { AuthContext, Operation } from './authContext'
import { createCodes } from './codes'
import { changeUser, showUser, signOut } from './currentUser'
import { openEmailLink, sendRecovery, signInByEmail, signUp } from './email'
import { readFields } from './fields'
import type { Outbox } from './outbox'
import { sendPhoneCode, signInByPhone } from './phone'
import { showConsentPage, signInByProvider } from './provider'
import type { Sessions } from './sessions'
import { signIn } from './signIn'
import type { Tokens } from './tokens'

/**
 * A key is the method, one space and the exact path, so `GET /user` and `PUT /user` are separate
 * entries. `POST /verify` serves two flows: a non-empty `token_hash` field selects the e-mail one,
 * and without it the request goes to the phone one.
 */
const OPERATIONS: Record<string, Operation> = {
  'POST /signup': signUp,
  'GET /verify': openEmailLink,
  'POST /token': signIn,
  'GET /authorize': showConsentPage,
  'POST /authorize': signInByProvider,
  'POST /recover': sendRecovery,
  'POST /otp': sendPhoneCode,
  'POST /verify': (accounts, request) =>
    readFields(request).token_hash ? signInByEmail(accounts, request) : signInByPhone(accounts, request),
  'GET /user': showUser,
  'PUT /user': changeUser,
  'POST /logout': signOut,
}

/** Handles the client library's requests for accounts and sessions. */
export function createAuthService(parts: {
  database: Database
  tokens: Tokens
  sessions: Sessions
  outbox: Outbox
  now: () => number
  confirmsEmails: boolean
}) {
  const { database, tokens, sessions, outbox, now, confirmsEmails } = parts
  const codes = createCodes(database, tokens)
  const accounts: AuthContext = { database, sessions, codes, outbox, limits: createAccountLimits(now), confirmsEmails }

  return async (request: Request): Promise<HttpResponse> => {
    const operation = OPERATIONS[`${request.method} ${request.path}`]
    // This throws inside an async function, so the caller sees a rejected promise, not a
    // synchronous error.
    if (!operation) throw new HttpError(404, 'not_found', 'The accounts service does not know this address.')
    return operation(accounts, request)
  }
}
