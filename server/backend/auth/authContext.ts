/*
 * These types give the handlers one common signature: each takes the shared context and its own
 * request, and answers with a promise of a response.
 */
import type { HttpResponse, Request } from '../http/httpTypes'
import type { Database } from '../openDatabase'
import type { AccountLimits } from './accountLimits'
import type { Codes } from './codes'
import type { Outbox } from './outbox'
import type { Sessions } from './sessions'

/** The dependencies of all sign-in handlers. */
export type AuthContext = {
  database: Database
  sessions: Sessions
  codes: Codes
  outbox: Outbox
  limits: AccountLimits
  confirmsEmails: boolean
}

export type Operation = (accounts: AuthContext, request: Request) => Promise<HttpResponse>
